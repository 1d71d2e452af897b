import { useWindowDimensions } from '@/core';
import { useScoreExperiment } from '../useScoreExperiment';
import { getPianoHeight } from './PianoKeyboard';

/** Height of the playback bar in px, including the space around it. */
export const playerBarHeight = 64;

/** Returns how much of the score is covered by the details, the playback bar and the piano keys, in px. */
export function useCoveredHeight() {
  const { isSheetVisible, sheetDefaultHeight, controlsType, keyboard } = useScoreExperiment();
  const { width, height } = useWindowDimensions();
  return (
    (isSheetVisible ? sheetDefaultHeight : 0) +
    (controlsType.onTopOfBottomSheet.visible ? playerBarHeight : 0) +
    (keyboard.place === 'none' ? 0 : getPianoHeight(width, width <= height))
  );
}
