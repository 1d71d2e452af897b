import { AnalyticsEvents, reportEvent } from '@/reporting';
import type { ScoreRecord } from './scoreRecord';

/** Returns the parameters that all events about a score share. `official` overrides the score's own flag. */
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

/** Reports that the user has tapped a score in a list. */
export const reportScoreClick = (score: Partial<ScoreRecord>, extra?: Record<string, unknown>) =>
  reportEvent(AnalyticsEvents.SCORE_CLICK, getScoreMetaEvent(score, score.isOfficial, extra));

/** Returns one parameter for an event. Each of its fields is an array with a single value. */
export const createEventParam = (key: string, text: string, value: number) => ({
  'params.key': [key],
  'params.str_value': [text],
  'params.value': [value],
});
