import type { ScoreSet } from '@/legacy/users';
import { legacyUtils } from '@/records/legacyUtils';
import type { VLScore } from '@/records/VLScore';

/** The sets or scores whose title holds the text, whatever its case and the blanks around it. */
function filterByName<Item extends { title: string }>(items: Item[] = [], text: string) {
  const needle = text.trim();
  return needle ? legacyUtils.searchScores(items, needle) : items;
}

export const filterSetsByName = filterByName<ScoreSet>;
export const filterScoreByName = filterByName<VLScore>;
