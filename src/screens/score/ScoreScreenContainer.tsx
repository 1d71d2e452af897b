import { memo } from 'react';
import { useAppRoute } from '@/modules/navigation/navigationHooks';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { ScoreScreen } from './ScoreScreen';
import { useInitScore } from './useInitScore';

/** The route of a score. A link may turn it to another one, which starts from nothing. */
export const ScoreScreenContainer = memo(function ScoreScreenContainer() {
  const { score, isDeepLink = false } = useAppRoute<{ score: ScoreRecord; isDeepLink: boolean }>();
  useInitScore();
  return score && <ScoreScreen key={score.id} score={score} isDeepLink={isDeepLink} />;
});
