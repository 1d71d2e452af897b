import { visibleScores } from '../api/objects';
import { inSearchOrder } from '../api/scores/scoreOrder';
import { allSongbooks } from '../api/songbooks/songbooks';
import { inBookOrder } from '../api/songbooks/songbookSearch';
import { type Asker, router } from '../http/request';
import { missingPage } from '../http/sendFile';
import { plain } from '../text';

const MOST = 10;

/** What people may go on to type: first the words that several titles share, then whole titles. */
export function suggest(titles: string[], beginning: string): string[] {
  const lower = titles.map((title) => title.toLowerCase());
  const words = lower.flatMap((title) => [...new Set(title.match(/[\p{L}’'-]{5,}/gu))]);
  const shared = words.filter((word, i) => words.indexOf(word) !== i);
  return [...new Set([...shared, ...lower])].filter((text) => plain(text).startsWith(plain(beginning))).slice(0, MOST);
}

export const suggestions = router();

/** What there is to search, the most popular titles first. */
const titles = new Map<string, (asker: Asker) => string[]>([
  ['suggestions', (asker) => inSearchOrder(visibleScores(asker), 'view_count').map(({ title }) => title)],
  ['ebook_suggestions', () => inBookOrder(allSongbooks()).map(({ name }) => name)],
]);

/** Files as a web server would have them: "m/moonl.js", by the first five characters of what is typed. */
suggestions.get('/static/vellora/search/:kind{suggestions|ebook_suggestions}/:first/:file', (c) => {
  const { kind, first, file } = c.req.param();
  const beginning = file.replace(/\.js$/, '');
  const characters = Array.from(beginning);
  const isFile = first === characters[0] && characters.length <= 5 && beginning.trim() !== '';
  const found = isFile
    ? suggest(titles.get(kind)!({ user: undefined, origin: c.var.origin }), beginning.trimStart())
    : [];
  return found.length ? c.json({ suggestions: found }) : missingPage(c);
});
