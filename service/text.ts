import unhomoglyph from 'unhomoglyph';

/** Without regard to case, accents and the two ways to write an apostrophe. */
export const foldCaseAndAccents = (text: string) =>
  text.normalize('NFD').replace(/\p{M}/gu, '').replaceAll('’', "'").toLowerCase();

/** Two addresses are the same when these are. Keyboards of phones put a blank behind a word that they complete. */
export const trimAndLowercase = (text: string) => text.trim().toLowerCase();

/** The letter that people take it for. A pair stays out: "Arno" is no "Amo". */
function lookalike(letter: string) {
  const found = unhomoglyph(letter);
  return found.length === 1 ? found : letter;
}

/**
 * Two names look the same when these are: whatever letters there are that nobody sees, or that another script has too.
 * Accounts are found by it: when it changes, a new version of the database renews theirs.
 */
export function getLookalikeKey(name: string): string {
  const visible = name.normalize('NFKC').replace(/[\p{Default_Ignorable_Code_Point}\p{Cc}\u2800]/gu, '');
  return trimAndLowercase(visible.toLowerCase().replace(/./gsu, lookalike).replace(/\s+/g, ' '));
}

/** Tells of a text whether all words of a search occur in it. They are split once, for a search may be long, and texts many. */
export function createWordMatcher(search: string): (text: string) => boolean {
  if (!search) return () => true;
  const words = [...new Set(foldCaseAndAccents(search).split(/\s+/))];
  return (text) => {
    const searched = foldCaseAndAccents(text);
    return words.every((word) => searched.includes(word));
  };
}

/** For texts between tags, of HTML and XML alike. */
export const escapeMarkup = (text: string) => text.replaceAll('&', '&amp;').replaceAll('<', '&lt;');
