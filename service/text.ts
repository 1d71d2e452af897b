import unhomoglyph from 'unhomoglyph';

/** Without regard to case, accents and the two ways to write an apostrophe. */
export const plain = (text: string) => text.normalize('NFD').replace(/\p{M}/gu, '').replaceAll('’', "'").toLowerCase();

/** Two addresses are the same when these are. Keyboards of phones put a blank behind a word that they complete. */
export const comparable = (text: string) => text.trim().toLowerCase();

/** The letter that people take it for. A pair stays out: "Arno" is no "Amo". */
function lookalike(letter: string) {
  const found = unhomoglyph(letter);
  return found.length === 1 ? found : letter;
}

/**
 * Two names look the same when these are: whatever letters there are that nobody sees, or that another script has too.
 * Accounts are found by it: when it changes, a new version of the database renews theirs.
 */
export function lookOf(name: string): string {
  const visible = name.normalize('NFKC').replace(/[\p{Default_Ignorable_Code_Point}\p{Cc}\u2800]/gu, '');
  return comparable(visible.toLowerCase().replace(/./gsu, lookalike).replace(/\s+/g, ' '));
}

/** Tells of a text whether all words of a search occur in it. They are split once, for a search may be long, and texts many. */
export function hasWordsOf(search: string): (text: string) => boolean {
  if (!search) return () => true;
  const words = [...new Set(plain(search).split(/\s+/))];
  return (text) => {
    const searched = plain(text);
    return words.every((word) => searched.includes(word));
  };
}

/** For texts between tags, of HTML and XML alike. */
export const escaped = (text: string) => text.replaceAll('&', '&amp;').replaceAll('<', '&lt;');
