/*
 * Takes the score and the deep-link flag from the route, runs the score setup hook on each render,
 * and shows nothing while the route has no score.
 */
import { memo } from 'react';
import { useAppRoute } from '@/modules/navigation/navigationHooks';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { ScoreScreen } from './ScoreScreen';
import { useInitScore } from './useInitScore';

export default memo(function ScoreScreenContainer() {
  const { score, isDeepLink = false } = useAppRoute<{ score: ScoreRecord; isDeepLink: boolean }>();
  useInitScore();
  return score && <ScoreScreen score={score} isDeepLink={isDeepLink} />;
});
