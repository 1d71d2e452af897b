import { AnalyticsEvents, reportEvent } from '@/reporting';
import type { ScoreRecord } from './scoreRecord';

/** What every event about a score begins with. The flag, when given, decides whether it counts as official. */
export function getScoreMetaEvent(
  score?: Partial<ScoreRecord> | null,
  official?: unknown,
  extra: Record<string, unknown> = {},
): Record<string, unknown> {
  const isOfficial = typeof official === 'boolean' ? official : score?.isOfficial;
  return {
    scoreTitle: score?.title,
    score_id: score?.idAnalytics,
    secondary_score_id: score?.id,
    ...(isOfficial ? { type: 'official', score_type: 'official' } : { score_type: 'regular' }),
    ...extra,
  };
}

/** A score was chosen in a list. */
export const reportScoreClick = (score: Partial<ScoreRecord>, extra?: Record<string, unknown>) =>
  reportEvent(AnalyticsEvents.SCORE_CLICK, getScoreMetaEvent(score, score.isOfficial, extra));

/** One value of an event, as lists of one. */
export const createEventValue = (key: string, text: string, value: number) => ({
  'params.key': [key],
  'params.str_value': [text],
  'params.value': [value],
});
