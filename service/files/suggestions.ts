import { getVisibleScores } from '../api/objects';
import { sortScoresForSearch } from '../api/scores/scoreOrder';
import { getAllSongbooks } from '../api/songbooks/songbooks';
import { sortSongbooks } from '../api/songbooks/songbookSearch';
import { type Viewer, createRouter } from '../http/request';
import { sendNotFoundPage } from '../http/sendFile';
import { foldCaseAndAccents } from '../text';

const MAX_SUGGESTIONS = 10;

/** Returns the ending of a title from each capitalized word on. "Song of the Sea" has "Sea", but not "of the Sea". */
const getTitleEndings = (title: string) =>
  title.split(/ (?=\p{Lu})/u).map((_, i, sections) => sections.slice(i).join(' '));

/** Completes a search with words that several titles have in common, with whole titles, and with endings of titles. */
function getSearchSuggestions(titles: string[], prefix: string): string[] {
  const lowercaseTitles = titles.map((title) => title.toLowerCase());
  const words = lowercaseTitles.flatMap((title) => [...new Set(title.match(/[\p{L}’'-]{5,}/gu))]);
  const sharedWords = words.filter((word, i) => words.indexOf(word) !== i);
  const endings = titles.flatMap(getTitleEndings).map((ending) => ending.toLowerCase());
  return [...new Set([...sharedWords, ...lowercaseTitles, ...endings])]
    .filter((text) => foldCaseAndAccents(text).startsWith(foldCaseAndAccents(prefix)))
    .slice(0, MAX_SUGGESTIONS);
}

export const suggestionRoutes = createRouter();

/** Titles of scores and songbooks to suggest, most popular first. */
const titleSources = new Map<string, (viewer: Viewer) => string[]>([
  ['suggestions', (viewer) => sortScoresForSearch(getVisibleScores(viewer), 'view_count').map(({ title }) => title)],
  ['ebook_suggestions', () => sortSongbooks(getAllSongbooks()).map(({ name }) => name)],
]);

/** Serves suggestions like static files. "m/moonl.js" has those for "moonl". Names have up to five characters. */
suggestionRoutes.get('/static/vellora/search/:kind{suggestions|ebook_suggestions}/:first/:file', (c) => {
  const { kind, first, file } = c.req.param();
  const prefix = file.replace(/\.js$/, '');
  const characters = Array.from(prefix);
  const isValidPath = first === characters[0] && characters.length <= 5 && prefix.trim() !== '';
  const suggestions = isValidPath ? getSearchSuggestions(titleSources.get(kind)!(c.var), prefix.trimStart()) : [];
  return suggestions.length ? c.json({ suggestions }) : sendNotFoundPage(c);
});
