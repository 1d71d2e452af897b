import { useIsLandscape } from '@/core';
import { useBackPress } from '@/modules/navigation/navigationHooks';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { useActions } from '@/store';
import { useScoreExperiment } from '../useScoreExperiment';

/**
 * The back key leaves the full screen before it leaves the score. Answers the same way out for who only hears the
 * screen: nothing tells them that a tap on the page does it.
 */
export function useExitFullScreen() {
  const isLandscape = useIsLandscape();
  const isFullScreen = !useScoreExperiment().headerType.visible;
  const { toggleInCenterPressed } = useActions(scoreStoreChunk.actions);
  const leave = () => toggleInCenterPressed({ isLandscape });
  useBackPress(leave, isFullScreen);
  return isFullScreen ? leave : undefined;
}
