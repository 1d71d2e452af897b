/** The sets or scores whose title holds the text, whatever its case and the blanks around it. */
export function filterByName<Item extends { title: string }>(items: Item[] = [], text: string) {
  const needle = text.trim().toLowerCase();
  return needle ? items.filter(({ title }) => title.toLowerCase().includes(needle)) : items;
}
