import { legacyUtils } from '@/legacy/legacyUtils';

/** The sets or scores whose title holds the text, whatever its case and the blanks around it. */
export function filterByName<Item extends { title: string }>(items: Item[] = [], text: string) {
  const needle = text.trim();
  return needle ? legacyUtils.searchScores(items, needle) : items;
}
