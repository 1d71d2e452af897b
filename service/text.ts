import MiniSearch from 'minisearch';
import unhomoglyph from 'unhomoglyph';

/** Simplifies a text for searching and sorting. Also replaces curly apostrophes with straight ones. */
export const foldCaseAndAccents = (text: string) =>
  text.normalize('NFD').replace(/\p{M}/gu, '').replaceAll('’', "'").toLowerCase();

/** Prepares email addresses and names for comparing. Phone keyboards add a space after a word that they complete. */
export const trimAndLowercase = (text: string) => text.trim().toLowerCase();

/** Maps a letter to the one that it looks like, but never to a pair: "m" doesn't become "rn". */
function replaceLookalike(letter: string) {
  const replacement = unhomoglyph(letter);
  return replacement.length === 1 ? replacement : letter;
}

/**
 * Returns the same key for names that look alike: ignores invisible characters and unifies similar letters of different
 * scripts. Each account is stored with its key, so a change here needs a new version of the database.
 */
export function getLookalikeKey(name: string): string {
  const visibleName = name.normalize('NFKC').replace(/[\p{Default_Ignorable_Code_Point}\p{Cc}\u2800]/gu, '');
  return trimAndLowercase(visibleName.toLowerCase().replace(/./gsu, replaceLookalike).replace(/\s+/g, ' '));
}

/** The rest of a longer search is ignored, because one thread serves all clients. */
const MAX_SEARCH_LENGTH = 200;

/** Returns a function that counts how many words of a search a text contains. The search is only split once. */
export function createWordCounter(searchText = ''): (text: string) => number {
  const words = [...new Set(foldCaseAndAccents(searchText.slice(0, MAX_SEARCH_LENGTH)).split(/\s+/))];
  return (text) => {
    const foldedText = foldCaseAndAccents(text);
    return words.filter((word) => foldedText.includes(word)).length;
  };
}

/**
 * Returns the entries whose names and description contain all words of a search. If there are none, returns those with
 * the most similar names instead, so that a typo or an extra word doesn't prevent a match.
 */
export function searchByText<T extends { description: string }>(
  entries: T[],
  searchText = '',
  getNames: (entry: T) => string,
): T[] {
  if (!searchText) return entries;
  const countWords = createWordCounter(searchText);
  const wordCount = countWords(searchText);
  const matches = entries.filter((entry) => countWords(`${getNames(entry)}\n${entry.description}`) === wordCount);
  if (matches.length) return matches;

  const index = new MiniSearch({ fields: ['names'], processTerm: foldCaseAndAccents });
  index.addAll(entries.map((entry, id) => ({ id, names: getNames(entry) })));
  const text = searchText.slice(0, MAX_SEARCH_LENGTH);
  const results = index.search(text, {
    prefix: true,
    fuzzy: 0.2,
    // Most of the search must be found, not just one of several words.
    filter: ({ queryTerms }) => queryTerms.join('').length > text.length / 2,
  });
  // Leave out those that are much less similar, because the results are then sorted by other criteria.
  return results.filter(({ score }) => score > results[0]!.score * 0.7).map(({ id }) => entries[id]!);
}

/** Escapes a text between HTML or XML tags. Isn't enough for attributes. */
export const escapeMarkup = (text: string) => text.replaceAll('&', '&amp;').replaceAll('<', '&lt;');
