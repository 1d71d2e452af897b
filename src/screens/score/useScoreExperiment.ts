import { device, useIsLandscape } from '@/core';
import { getScoreFullScreenAnalytics } from '@/modules/analytics/scoreFullScreen';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { useValues } from '@/store';
import { useAppSafeArea } from '@/ui';

/** Height of the details in px before the user drags them up or down, without the safe area. */
export const DraggableScoreInfoInitialHeight = 195;

const { getIsFullScreen, getIsKeyboardVisible } = scoreStoreChunk.props;
const getFullScreenState = () => getScoreFullScreenAnalytics().value;

/** Returns where the piano keys are: nowhere, alone below the score ('out'), or with the other controls. */
function getKeyboardPlace(isVisible: boolean, isAlone: boolean, isLandscape: boolean) {
  if (!isVisible) return 'none';
  if (isAlone) return 'out';
  return isLandscape ? 'landscape' : 'onTopOfSheet';
}

/** Returns which controls are shown around the score. Despite the name, no experiment is involved. */
export function useScoreExperiment() {
  const [fullScreenState, isFullScreen, isKeyboardVisible] = useValues([
    getFullScreenState,
    getIsFullScreen,
    getIsKeyboardVisible,
  ]);
  // A desktop window is always wide. Show the details there, as in portrait.
  const isLandscape = useIsLandscape() && device.canRotate;
  const { bottom } = useAppSafeArea({ bottom: 8 });
  const areControlsVisible = fullScreenState !== 'fullscreen';
  return {
    isLandscape,
    sheetDefaultHeight: DraggableScoreInfoInitialHeight + bottom,
    headerType: { visible: areControlsVisible },
    controlsType: { onTopOfBottomSheet: { visible: areControlsVisible } },
    isSheetVisible: !isLandscape && fullScreenState === 'default',
    keyboard: { place: getKeyboardPlace(isKeyboardVisible, !areControlsVisible, isLandscape) },
    isFullScreen,
  };
}
