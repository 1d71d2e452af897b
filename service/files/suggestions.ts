import { getVisibleScores } from '../api/objects';
import { sortScoresForSearch } from '../api/scores/scoreOrder';
import { getAllSongbooks } from '../api/songbooks/songbooks';
import { sortSongbooks } from '../api/songbooks/songbookSearch';
import { type Asker, createRouter } from '../http/request';
import { sendNotFoundPage } from '../http/sendFile';
import { foldCaseAndAccents } from '../text';

const MOST = 10;

/** What people may go on to type: first the words that several titles share, then whole titles. */
export function getSearchSuggestions(titles: string[], beginning: string): string[] {
  const lower = titles.map((title) => title.toLowerCase());
  const words = lower.flatMap((title) => [...new Set(title.match(/[\p{L}’'-]{5,}/gu))]);
  const shared = words.filter((word, i) => words.indexOf(word) !== i);
  return [...new Set([...shared, ...lower])]
    .filter((text) => foldCaseAndAccents(text).startsWith(foldCaseAndAccents(beginning)))
    .slice(0, MOST);
}

export const suggestionRoutes = createRouter();

/** What there is to search, the most popular titles first. */
const titles = new Map<string, (asker: Asker) => string[]>([
  ['suggestions', (asker) => sortScoresForSearch(getVisibleScores(asker), 'view_count').map(({ title }) => title)],
  ['ebook_suggestions', () => sortSongbooks(getAllSongbooks()).map(({ name }) => name)],
]);

/** Files as a web server would have them: "m/moonl.js", by the first five characters of what is typed. */
suggestionRoutes.get('/static/vellora/search/:kind{suggestions|ebook_suggestions}/:first/:file', (c) => {
  const { kind, first, file } = c.req.param();
  const beginning = file.replace(/\.js$/, '');
  const characters = Array.from(beginning);
  const isFile = first === characters[0] && characters.length <= 5 && beginning.trim() !== '';
  const found = isFile
    ? getSearchSuggestions(titles.get(kind)!({ user: undefined, origin: c.var.origin }), beginning.trimStart())
    : [];
  return found.length ? c.json({ suggestions: found }) : sendNotFoundPage(c);
});
