import { getVisibleScores } from '../api/objects';
import { sortScoresForSearch } from '../api/scores/scoreOrder';
import { getAllSongbooks } from '../api/songbooks/songbooks';
import { sortSongbooks } from '../api/songbooks/songbookSearch';
import { type Asker, createRouter } from '../http/request';
import { sendNotFoundPage } from '../http/sendFile';
import { foldCaseAndAccents } from '../text';

const MOST = 10;

/** Completes a search, first with words that several titles have in common, then with whole titles. */
function getSearchSuggestions(titles: string[], beginning: string): string[] {
  const lower = titles.map((title) => title.toLowerCase());
  const words = lower.flatMap((title) => [...new Set(title.match(/[\p{L}’'-]{5,}/gu))]);
  const shared = words.filter((word, i) => words.indexOf(word) !== i);
  return [...new Set([...shared, ...lower])]
    .filter((text) => foldCaseAndAccents(text).startsWith(foldCaseAndAccents(beginning)))
    .slice(0, MOST);
}

export const suggestionRoutes = createRouter();

/** Titles of scores and songbooks to suggest, most popular first. */
const titles = new Map<string, (asker: Asker) => string[]>([
  ['suggestions', (asker) => sortScoresForSearch(getVisibleScores(asker), 'view_count').map(({ title }) => title)],
  ['ebook_suggestions', () => sortSongbooks(getAllSongbooks()).map(({ name }) => name)],
]);

/** Serves suggestions like static files. "m/moonl.js" has those for "moonl". Names have up to five characters. */
suggestionRoutes.get('/static/vellora/search/:kind{suggestions|ebook_suggestions}/:first/:file', (c) => {
  const { kind, first, file } = c.req.param();
  const beginning = file.replace(/\.js$/, '');
  const characters = Array.from(beginning);
  const isFile = first === characters[0] && characters.length <= 5 && beginning.trim() !== '';
  const found = isFile ? getSearchSuggestions(titles.get(kind)!(c.var), beginning.trimStart()) : [];
  return found.length ? c.json({ suggestions: found }) : sendNotFoundPage(c);
});
