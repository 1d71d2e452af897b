/** Without regard to case, accents and the two ways to write an apostrophe. */
export const plain = (text: string) => text.normalize('NFD').replace(/\p{M}/gu, '').replaceAll('’', "'").toLowerCase();

/** Whether all words of a search occur in a text. */
export function hasWords(text: string, search: string): boolean {
  const searched = plain(text);
  return [...new Set(plain(search).split(/\s+/))].every((word) => searched.includes(word));
}

/** For texts between tags, of HTML and XML alike. */
export const escaped = (text: string) => text.replaceAll('&', '&amp;').replaceAll('<', '&lt;');
