/*
 * Tests the score search through real requests and compares the replies with each other or with
 * titles in the sample data. Expected numbers are mostly worked out from an unfiltered search
 * instead of being written down, so the tests survive most changes to the scores. Tests with
 * literal titles do depend on the sample data.
 */
import { expect, test } from 'vitest';
import { callTestControl, type Fields, send, createAccessToken } from '../../testClient';
import type { Score } from '../objects';

/**
 * The fields of a score reply that the conditions below read.
 */
type FoundScore = {
  id: number;
  title: string;
  parts: number;
  license: string;
  complexity: number;
  hits: number;
  is_official: boolean;
  date_created: number;
};

/**
 * The page size of 100 comes first, so a test can override it. The body is merely cast to this
 * type, not checked.
 */
const search = async (fields: Fields) => {
  const { body } = await send('GET /score/search', { 'per-page': 100, ...fields });
  return body as {
    scores: FoundScore[];
    total_count: number;
    filters: Record<string, { id: number | string; count: number }[]>;
  };
};

// Each case pairs a filter with the same rule written as a condition on the reply. The regular
// expressions test parts of a license's name: "-nc" rules out commercial use, and "-nd" also rules
// out changes.
test.each<[Fields, (score: FoundScore) => boolean]>([
  [{ parts: 4 }, ({ parts }) => parts === 4],
  [{ parts_min: 3, parts_max: 5 }, ({ parts }) => parts >= 3 && parts <= 5],
  [{ complexity: '1,3' }, ({ complexity }) => complexity === 1 || complexity === 3],
  [{ type: 'official' }, ({ is_official }) => is_official],
  [{ type: 'free_play' }, ({ license }) => license === 'all-rights-reserved'],
  [{ license: 'to_use_commercially' }, ({ license }) => !/reserved|-nc/.test(license)],
  [{ license: 'to_modify_commercially' }, ({ license }) => !/reserved|-nc|-nd/.test(license)],
  [
    { complexity: 2, license: 'to_share' },
    ({ license, complexity }) => complexity === 2 && license !== 'all-rights-reserved',
  ],
])('the filter %o finds all matching scores and no others', async (fields, isMatch) => {
  // Four pages of 100 hold up to 400 scores. If the sample data outgrows that, the next check
  // fails, and more pages are needed here.
  const pages = await Promise.all([1, 2, 3, 4].map((page) => search({ page })));
  const allScores = pages.flatMap(({ scores }) => scores);
  expect(allScores).toHaveLength(pages[0]!.total_count);
  const matchingScores = allScores.filter(isMatch);
  // Without this, a filter that no sample score matches would pass by finding nothing.
  expect(matchingScores.length).toBeGreaterThan(0);
  const { total_count, scores } = await search(fields);
  // The right total together with no wrong score means that none is missing, as long as the
  // matches fit on one page of 100.
  expect(total_count).toBe(matchingScores.length);
  expect(scores.filter((score) => !isMatch(score))).toEqual([]);
});

// `partsMin` is the unknown field, since the real one is `parts_min`; if it were read, the total
// would shrink.
test('empty fields, zero parts and unknown fields are ignored', async () => {
  const { total_count } = await search({});
  expect((await search({ text: '', genres: '', parts: 0, partsMin: 9, page: '' })).total_count).toBe(total_count);
});

// Every plain object inherits a property called "constructor", so this name would be found by a
// careless lookup in an object, but not in a Map.
test('an unknown filter choice finds nothing, and an unknown order is ignored', async () => {
  for (const name of ['type', 'license', 'genres', 'instrument'])
    expect((await search({ [name]: 'constructor' })).total_count).toBe(0);
  expect((await search({ sort: 'constructor' })).scores).toEqual((await search({ sort: 'relevance' })).scores);
});

// The chosen id replaces a filter of the same name. For `complexity` it takes the place of the 2,
// which fits the counts because a facet ignores its own selection when it counts. Headings have a
// count of 0, so `find` passes over them.
test('a filter choice finds as many scores as its count says', async () => {
  const { filters } = await search({ text: 'polonaise', complexity: 2 });
  for (const name of ['instrument', 'genres', 'instrumentation', 'complexity']) {
    const { id, count } = filters[name]!.find((choice) => choice.count > 0)!;
    expect((await search({ text: 'polonaise', complexity: 2, [name]: id })).total_count).toBe(count);
  }
});

const getTitles = async (text: string) => (await search({ text })).scores.map(({ title }) => title);

// The last two checks compare whole lists, so they also fail if a search finds too much.
test('a search ignores case, accents, the kind of apostrophe and the order of words', async () => {
  expect(await getTitles('ELISE fur')).toContain('Für Elise');
  expect(await getTitles("d'Avignon")).toEqual(await getTitles('d’Avignon'));
  expect(await getTitles("d'Avignon")).toContain('Sur le pont d’Avignon');
  expect(await getTitles('waltz + (trio)')).toEqual(['Waltz + (Trio)']);
  expect(await getTitles('夜の')).toEqual(['夜の歌']);
});

// Covers misspellings, plurals, other spellings and scripts, surplus words and words that aren't
// in the title, such as "jazz". Only the first result counts; others may follow.
test.each([
  ['greensleves', /^Greensleeves/],
  ['entertainers', /^The Entertainer/],
  ['fuer elise', /^Für Elise/],
  ["Pachelbel's canon", /^Canon/],
  ['oh when the saints go marching in', /^When the Saints/],
  ['jazz', /^When the Saints/],
  ['violin beginner', /Violin/],
  ['BWV 846', /^Prelude in C/],
  ['Чайковский', /Swan Lake/],
  ['さくら', /^Sakura/],
  ['mozart turkish march', /^Turkish March/],
  ['canon in d ', /^Canon in D$/],
])('the first result of a search for "%s" matches %s', async (text, title) => {
  expect((await getTitles(text))[0]).toMatch(title);
});

// `arrayContaining` allows further results, since a text search may also find scores outside the
// three filters.
test('a search for a genre, an instrument and a difficulty finds all scores that match these filters', async () => {
  const { scores } = await search({ genres: 1, instrument: 1, complexity: 1 });
  expect(scores.length).toBeGreaterThan(0);
  expect(await getTitles('beginner piano classical')).toEqual(expect.arrayContaining(scores.map(({ title }) => title)));
});

test.each(['xylophone', 'bohemian rhapsody', '???', '🎻'])('a search for "%s" finds nothing', async (text) => {
  expect(await getTitles(text)).toEqual([]);
});

test('depending on the sort order, the most viewed scores, the newest ones or those with a matching title come first', async () => {
  // Compares each value with the one before it and accepts equal neighbors: 5, 5, 2 passes, but 2,
  // 5 doesn't.
  const isDescending = (list: number[]) => list.every((value, i) => i === 0 || value <= list[i - 1]!);
  expect(isDescending((await search({ sort: 'view_count' })).scores.map(({ hits }) => hits))).toBe(true);
  expect(isDescending((await search({ sort: 'date_uploaded' })).scores.map((score) => score.date_created))).toBe(true);
  // Maps each result to 1 if its title contains the word and to 0 if not, so 1, 1, 0 is a correct
  // order. The size of 2 makes sure that both kinds occur; with one kind, any order would pass.
  const titleMatches = (await search({ text: 'polonaise' })).scores.map(({ title }) =>
    Number(title.includes('Polonaise')),
  );
  expect(new Set(titleMatches).size).toBe(2);
  expect(isDescending(titleMatches)).toBe(true);
});

test("a user's scores can be sorted by views, date or title, in either direction", async () => {
  const annaToken = await createAccessToken(1);
  type OwnScore = Pick<Score, 'title'> & { hits: number; date_updated: number };
  const getOwnScores = async (sort: string) =>
    (await send('GET /collection/uploaded', { user_id: 1, 'per-page': 100, sort }, annaToken)).body as OwnScore[];
  // Gives -1 if the list starts with the lower value and 1 if it starts with the higher one. Equal
  // ends give 0, which fails each check below, so the user's scores must differ in these fields.
  const compareEnds = async (sort: string, field: 'hits' | 'date_updated') => {
    const list = await getOwnScores(sort);
    return Math.sign(list[0]![field] - list.at(-1)![field]);
  };
  expect(await compareEnds('views_asc', 'hits')).toBe(-1);
  expect(await compareEnds('views_desc', 'hits')).toBe(1);
  // The sign is the opposite of that for views, because "asc" puts the newest date first.
  expect(await compareEnds('date_updated_asc', 'date_updated')).toBe(1);
  expect(await compareEnds('date_updated_desc', 'date_updated')).toBe(-1);
  const titles = (await getOwnScores('title_asc')).map(({ title }) => title);
  expect(titles).toEqual([...titles].sort((a, b) => a.localeCompare(b)));
  // `reverse` changes `titles` itself, which is fine because nothing reads the ascending list
  // afterwards.
  expect((await getOwnScores('title_desc')).map(({ title }) => title)).toEqual(titles.reverse());
  await callTestControl('reset', {});
});
