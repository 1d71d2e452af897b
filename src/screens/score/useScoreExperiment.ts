import { device, useIsLandscape, useWindowDimensions } from '@/core';
import { getScoreFullScreenAnalytics } from '@/modules/analytics/scoreFullScreen';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { useValues } from '@/store';
import { useAppSafeArea } from '@/ui';

/** Height of the details in px before the user drags them up or down, without the safe area. */
export const DraggableScoreInfoInitialHeight = 195;

/** Height in px that the details leave for the score in a low desktop window, if possible. */
const minScoreHeight = 224;
/** Height in px of the details' handle, which always stays visible. */
const handleHeight = 24;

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
  const { height } = useWindowDimensions();
  // Enlarging the page to 400 % leaves a desktop window of about 320 x 256 px.
  const maxSheetHeight = device.canRotate ? Infinity : Math.max(handleHeight, height - minScoreHeight);
  const areControlsVisible = fullScreenState !== 'fullscreen';
  return {
    isLandscape,
    sheetDefaultHeight: Math.min(DraggableScoreInfoInitialHeight + bottom, maxSheetHeight),
    headerType: { visible: areControlsVisible },
    controlsType: { onTopOfBottomSheet: { visible: areControlsVisible } },
    isSheetVisible: !isLandscape && fullScreenState === 'default',
    keyboard: { place: getKeyboardPlace(isKeyboardVisible, !areControlsVisible, isLandscape) },
    isFullScreen,
  };
}
