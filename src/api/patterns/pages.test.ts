import { expect, test, vi } from 'vitest';
import { emptyPagedList, type PagedList } from '@/records/pagedList';
import { ofItems, pagesOf } from './pages';
import { createReads } from './reads';

type List = PagedList<{ id: number }>;

/** A service's list of 1, 2, 3 … in pages of 3, and the list on the device that reads it. */
function prepare(length: number) {
  let served = Array.from({ length }, (_, index) => index + 1);
  let held: List = emptyPagedList;
  /** What happens while the next page is under way, before the service has read the request or after that. */
  const meanwhile: { before?: () => void; after?: () => void } = {};
  const asked: number[] = [];
  const showLoading = vi.fn<(isLoading: boolean) => void>();

  const pages = pagesOf<List>(createReads(), {
    ...ofItems,
    getHeld: () => held,
    hold: (list) => (held = list),
    async request(currentPage) {
      asked.push(currentPage);
      const { before, after } = meanwhile;
      delete meanwhile.before;
      delete meanwhile.after;
      before?.();
      const items = served.slice(3 * (currentPage - 1), 3 * currentPage).map((id) => ({ id }));
      const info = { currentPage, pageCount: Math.ceil(served.length / 3), perPage: 3, totalCount: served.length };
      after?.();
      return { items, info };
    },
    showLoading,
  });

  const elsewhere = (change: (ids: number[]) => number[]) => (served = change(served));
  function takeOut(id: number) {
    elsewhere((ids) => ids.filter((other) => other !== id));
    const items = held.items.filter((item) => item.id !== id);
    const totalCount = held.info.totalCount - (held.items.length - items.length);
    held = { items, info: { ...held.info, totalCount } };
  }
  function putIn(id: number, place = 0) {
    elsewhere((ids) => ids.toSpliced(place, 0, id));
    held = { ...held, items: [{ id }, ...held.items] };
  }
  const getIds = () => held.items.map(({ id }) => id);
  return { pages, asked, meanwhile, showLoading, elsewhere, takeOut, putIn, getIds };
}
type World = ReturnType<typeof prepare>;

const without = (id: number) => (ids: number[]) => ids.filter((other) => other !== id);

test.each<[string, (world: World) => void, number[], number[]]>([
  ['nothing has changed', () => {}, [1, 2, 3, 4, 5, 6], [2]],
  ['one is taken out', ({ takeOut }) => takeOut(2), [1, 3, 4], [1]],
  ['all are taken out', ({ takeOut }) => [1, 2, 3].forEach(takeOut), [4, 5, 6], [1]],
  ['one is put in', ({ putIn }) => putIn(9), [9, 1, 2, 3, 4, 5], [2, 1, 2]],
  ['one is put in behind what is held', ({ putIn }) => putIn(9, 5), [1, 2, 3, 4, 5, 9], [2, 1, 2]],
  ['one is taken out elsewhere', ({ elsewhere }) => elsewhere(without(2)), [1, 3, 4, 5, 6, 7], [2, 1, 2]],
  ['one is put in elsewhere', ({ elsewhere }) => elsewhere((ids) => [9, ...ids]), [9, 1, 2, 3, 4, 5], [2, 1, 2]],
  [
    'one is taken out while the page is under way',
    ({ meanwhile, takeOut }) => (meanwhile.after = () => takeOut(2)),
    [1, 3, 4, 5, 6, 7],
    [2, 1, 2],
  ],
  [
    'one is taken out before the request has arrived',
    ({ meanwhile, takeOut }) => (meanwhile.before = () => takeOut(2)),
    [1, 3, 4, 5, 6, 7],
    [2, 1, 2],
  ],
  [
    'one of the page is taken out while it is under way',
    ({ meanwhile, takeOut }) => (meanwhile.after = () => takeOut(5)),
    [1, 2, 3, 4, 6, 7],
    [2, 2, 1, 2],
  ],
])('the next page, when %s', async (_, change, ids, requests) => {
  const world = prepare(8);
  await world.pages.renew();
  world.asked.length = 0;
  change(world);
  await world.pages.readNext();
  expect(world.getIds()).toEqual(ids);
  expect(world.asked).toEqual(requests);
});

test.each<[string, (world: World) => void, number]>([
  ['as it is', () => {}, 8],
  ['with one taken out at a page’s border', ({ takeOut }) => takeOut(3), 7],
  ['whose last page goes with the one taken out', ({ takeOut }) => [1, 2].forEach(takeOut), 6],
  ['with one put in', ({ putIn }) => putIn(9), 9],
  ['that another device has emptied', ({ elsewhere }) => elsewhere(() => []), 0],
])('a list %s comes whole, each entry once, and its end is known', async (_, change, length) => {
  const world = prepare(8);
  await world.pages.renew();
  change(world);
  expect(await world.pages.readRest()).toBe(true);
  expect(world.getIds()).toHaveLength(length);
  expect(new Set(world.getIds()).size).toBe(length);
  world.asked.length = 0;
  await world.pages.readNext();
  expect(world.asked).toEqual([]);
});

test('a list that is read anew keeps its length, unless the service has less', async () => {
  const { pages, elsewhere, takeOut, getIds } = prepare(8);
  await pages.renew();
  await pages.readNext();
  takeOut(2);
  await pages.renew();
  expect(getIds()).toEqual([1, 3, 4, 5, 6, 7]);
  elsewhere(() => [4]);
  await pages.renew();
  expect(getIds()).toEqual([4]);
});

test.each(['renew', 'readNext'] as const)(
  'the rest that is asked for during "%s" comes, and no spinner is left',
  async (other) => {
    const { pages, meanwhile, showLoading, getIds } = prepare(8);
    await pages.renew();
    let rest: Promise<boolean> | undefined;
    meanwhile.before = () => {
      rest = pages.readRest();
    };
    await pages[other]();
    expect(await rest).toBe(true);
    expect(getIds()).toHaveLength(8);
    expect(showLoading.mock.lastCall).toEqual([false]);
  },
);

test('the rest follows when the list is read anew meanwhile', async () => {
  const { pages, meanwhile, getIds } = prepare(8);
  await pages.renew();
  meanwhile.before = () => void pages.renew();
  expect(await pages.readRest()).toBe(true);
  expect(getIds()).toHaveLength(8);
});
