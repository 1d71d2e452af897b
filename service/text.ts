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

/** Returns a function that checks whether a text contains all words of a search. The search is only split once. */
export function createWordMatcher(searchText = ''): (text: string) => boolean {
  if (!searchText) return () => true;
  const words = [...new Set(foldCaseAndAccents(searchText).split(/\s+/))];
  return (text) => {
    const foldedText = foldCaseAndAccents(text);
    return words.every((word) => foldedText.includes(word));
  };
}

/** Escapes a text between HTML or XML tags. Isn't enough for attributes. */
export const escapeMarkup = (text: string) => text.replaceAll('&', '&amp;').replaceAll('<', '&lt;');
