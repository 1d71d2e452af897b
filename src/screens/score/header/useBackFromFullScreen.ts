import { useIsLandscape } from '@/core';
import { useBackPress } from '@/modules/navigation/navigationHooks';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { useActions } from '@/store';
import { useScoreExperiment } from '../useScoreExperiment';

/** The back key leaves the full screen before it leaves the score: without fingers there is no other way out. */
export function useBackFromFullScreen() {
  const isLandscape = useIsLandscape();
  const isFullScreen = !useScoreExperiment().headerType.visible;
  const { toggleInCenterPressed } = useActions(scoreStoreChunk.actions);
  useBackPress(() => toggleInCenterPressed({ isLandscape }), isFullScreen);
}
