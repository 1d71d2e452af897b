import type { ScoreSet } from '@/legacy/users';
import { legacyUtils } from '@/records/legacyUtils';
import type { VLScore } from '@/records/VLScore';

/** Returns the sets or scores whose title contains the text. Ignores case, and spaces around the text. */
function filterByName<Item extends { title: string }>(items: Item[] = [], text: string) {
  const term = text.trim();
  return term ? legacyUtils.searchScores(items, term) : items;
}

export const filterSetsByName = filterByName<ScoreSet>;
export const filterScoreByName = filterByName<VLScore>;
