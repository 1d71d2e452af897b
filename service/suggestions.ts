import { router } from './http/request';
import { missingPage } from './http/sendFile';
import { visibleScores } from './objects';

const MOST = 10;

/** What people may go on to type: first the words that several titles share, then whole titles. */
export function suggest(titles: string[], beginning: string): string[] {
  const lower = titles.map((title) => title.toLowerCase());
  const words = lower.flatMap((title) => [...new Set(title.match(/[\p{L}’'-]{5,}/gu))]);
  const shared = words.filter((word, i) => words.indexOf(word) !== i);
  return [...new Set([...shared, ...lower])].filter((text) => text.startsWith(beginning)).slice(0, MOST);
}

export const suggestions = router();

/** Files as a web server would have them: "m/moonl.js", by the first five characters of what is typed. */
suggestions.get('/static/vellora/search/suggestions/:first/:file', (c) => {
  const { first, file } = c.req.param();
  const beginning = file.replace(/\.js$/, '');
  const characters = Array.from(beginning);
  const guest = { user: undefined, origin: c.var.origin };
  const titles = visibleScores(guest)
    .sort((a, b) => b.views - a.views)
    .map(({ title }) => title);
  const found = first === characters[0] && characters.length <= 5 ? suggest(titles, beginning) : [];
  return found.length ? c.json({ suggestions: found }) : missingPage(c);
});
