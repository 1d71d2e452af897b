import { expect, test } from 'vitest';
import { callTestControl, type Fields, send, createAccessToken } from '../../testClient';
import type { Score } from '../objects';

type Found = {
  id: number;
  title: string;
  parts: number;
  license: string;
  complexity: number;
  hits: number;
  is_official: boolean;
  date_created: number;
};

const search = async (fields: Fields) => {
  const { body } = await send('GET /score/search', { 'per-page': 100, ...fields });
  return body as {
    scores: Found[];
    total_count: number;
    filters: Record<string, { id: number | string; count: number }[]>;
  };
};

test.each<[Fields, (score: Found) => boolean]>([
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
])('the filter %o finds all matching scores and no others', async (fields, fits) => {
  const pages = await Promise.all([1, 2, 3, 4].map((page) => search({ page })));
  const everything = pages.flatMap(({ scores }) => scores);
  expect(everything).toHaveLength(pages[0]!.total_count);
  const fitting = everything.filter(fits);
  expect(fitting.length).toBeGreaterThan(0);
  const { total_count, scores } = await search(fields);
  expect(total_count).toBe(fitting.length);
  expect(scores.filter((score) => !fits(score))).toEqual([]);
});

test('empty fields, zero parts and unknown fields are ignored', async () => {
  const { total_count } = await search({});
  expect((await search({ text: '', genres: '', parts: 0, partsMin: 9, page: '' })).total_count).toBe(total_count);
});

test('an unknown filter choice finds nothing, and an unknown order is ignored', async () => {
  for (const name of ['type', 'license', 'genres', 'instrument'])
    expect((await search({ [name]: 'constructor' })).total_count).toBe(0);
  expect((await search({ sort: 'constructor' })).scores).toEqual((await search({ sort: 'relevance' })).scores);
});

test('a filter choice finds as many scores as its count says', async () => {
  const { filters } = await search({ text: 'polonaise', complexity: 2 });
  for (const name of ['instrument', 'genres', 'instrumentation', 'complexity']) {
    const { id, count } = filters[name]!.find((choice) => choice.count > 0)!;
    expect((await search({ text: 'polonaise', complexity: 2, [name]: id })).total_count).toBe(count);
  }
});

test('a search ignores case, accents, the kind of apostrophe and the order of words', async () => {
  const titles = async (text: string) => (await search({ text })).scores.map(({ title }) => title);
  expect(await titles('ELISE fur')).toContain('Für Elise');
  expect(await titles("d'Avignon")).toEqual(await titles('d’Avignon'));
  expect(await titles("d'Avignon")).toContain('Sur le pont d’Avignon');
  expect(await titles('waltz + (trio)')).toEqual(['Waltz + (Trio)']);
  expect(await titles('夜')).toEqual(['夜の歌']);
});

test('depending on the sort order, the most viewed scores, the newest ones or those with a matching title come first', async () => {
  const isFalling = (list: number[]) => list.every((value, i) => i === 0 || value <= list[i - 1]!);
  expect(isFalling((await search({ sort: 'view_count' })).scores.map(({ hits }) => hits))).toBe(true);
  expect(isFalling((await search({ sort: 'date_uploaded' })).scores.map((score) => score.date_created))).toBe(true);
  const inTitle = (await search({ text: 'polonaise' })).scores.map(({ title }) => Number(title.includes('Polonaise')));
  expect(new Set(inTitle).size).toBe(2);
  expect(isFalling(inTitle)).toBe(true);
});

test("a user's scores can be sorted by views, date or title, in either direction", async () => {
  const anna = await createAccessToken(1);
  type Own = Pick<Score, 'title'> & { hits: number; date_updated: number };
  const own = async (sort: string) =>
    (await send('GET /collection/uploaded', { user_id: 1, 'per-page': 100, sort }, anna)).body as Own[];
  const ends = async (sort: string, field: 'hits' | 'date_updated') => {
    const list = await own(sort);
    return Math.sign(list[0]![field] - list.at(-1)![field]);
  };
  expect(await ends('views_asc', 'hits')).toBe(-1);
  expect(await ends('views_desc', 'hits')).toBe(1);
  expect(await ends('date_updated_asc', 'date_updated')).toBe(1);
  expect(await ends('date_updated_desc', 'date_updated')).toBe(-1);
  const titles = (await own('title_asc')).map(({ title }) => title);
  expect(titles).toEqual([...titles].sort((a, b) => a.localeCompare(b)));
  expect((await own('title_desc')).map(({ title }) => title)).toEqual(titles.reverse());
  await callTestControl('reset', {});
});
