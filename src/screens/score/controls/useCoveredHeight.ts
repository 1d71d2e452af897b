import { useWindowDimensions } from '@/core';
import { useScoreExperiment } from '../useScoreExperiment';
import { getPianoHeight } from './PianoKeyboard';

/** How high the player bar stands, with the space below it. */
export const playerBarHeight = 64;

/** How much of the score's lower edge lies under the details, the player bar and the piano keys. */
export function useCoveredHeight() {
  const { isSheetVisible, sheetDefaultHeight, controlsType, keyboard } = useScoreExperiment();
  const { width, height } = useWindowDimensions();
  return (
    (isSheetVisible ? sheetDefaultHeight : 0) +
    (controlsType.onTopOfBottomSheet.visible ? playerBarHeight : 0) +
    (keyboard.place === 'none' ? 0 : getPianoHeight(width, width <= height))
  );
}
