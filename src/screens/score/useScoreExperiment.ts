import { device, useIsLandscape } from '@/core';
import { getScoreFullScreenAnalytics } from '@/modules/analytics/scoreFullScreen';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { useValues } from '@/store';
import { useAppSafeArea } from '@/ui';

/** How high the open details are, above the safe area. */
export const DraggableScoreInfoInitialHeight = 195;

const { getIsFullScreen, getIsKeyboardVisible } = scoreStoreChunk.props;
const getFullScreenState = () => getScoreFullScreenAnalytics().value;

/** Where the piano keys go: nowhere, below a score that has the whole screen, or with the other controls. */
function getKeyboardPlace(isVisible: boolean, isAlone: boolean, isLandscape: boolean) {
  if (!isVisible) return 'none';
  if (isAlone) return 'out';
  return isLandscape ? 'landscape' : 'onTopOfSheet';
}

/** What stands around the score. */
export function useScoreExperiment() {
  const [state, isFullScreen, isKeyboardVisible] = useValues([
    getFullScreenState,
    getIsFullScreen,
    getIsKeyboardVisible,
  ]);
  // A desktop's window is wide for good: there the details show as they do upright.
  const isLandscape = useIsLandscape() && device.canBeTurned;
  const { bottom } = useAppSafeArea({ bottom: 8 });
  const visible = state !== 'fullscreen';
  return {
    isTurned: isLandscape,
    sheetDefaultHeight: DraggableScoreInfoInitialHeight + bottom,
    headerType: { visible },
    controlsType: { onTopOfBottomSheet: { visible } },
    isSheetVisible: !isLandscape && state === 'default',
    keyboard: { place: getKeyboardPlace(isKeyboardVisible, !visible, isLandscape) },
    isFullScreen,
  };
}
