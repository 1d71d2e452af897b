import { useIsLandscape } from '@/core';
import { useBackPress } from '@/modules/navigation/navigationHooks';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { useActions } from '@/store';
import { useScoreExperiment } from '../useScoreExperiment';

/**
 * Makes the phone's back button leave full screen first, and the score only when pressed again. In full screen, also
 * returns a function that leaves full screen. Screen readers get a button for it, because their users can't know that a
 * tap on the page does the same.
 */
export function useExitFullScreen() {
  const isLandscape = useIsLandscape();
  const isFullScreen = !useScoreExperiment().headerType.visible;
  const { toggleInCenterPressed } = useActions(scoreStoreChunk.actions);
  const exitFullScreen = () => toggleInCenterPressed({ isLandscape });
  useBackPress(exitFullScreen, isFullScreen);
  return isFullScreen ? exitFullScreen : undefined;
}
