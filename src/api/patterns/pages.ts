import { getIsWhole, type PagedList, type PageInfo } from '@/records/pagedList';
import type { IsWanted, Reads } from './reads';

/** A list that comes page by page. A page is a short list of the same kind. */
export interface PagedSource<List extends { info: PageInfo }> {
  /** An empty list when the state holds another one by now: a read may have waited meanwhile. */
  getHeld: () => List;
  hold: (list: List) => void;
  request: (page: number) => Promise<List>;
  /** Entries as the service pages them. */
  count: (list: List) => number;
  /** The list with a page behind it. What both have stands where the page has it. */
  join: (list: List, page: List) => List;
  /** Hears of what the user waits for, not of pages that a search collects. */
  showLoading?: (isLoading: boolean) => void;
}

/** For a list of plain entries. */
export const itemsBy = <Item>(getId: (item: Item) => number) => ({
  count: ({ items }: PagedList<unknown>) => items.length,
  join<List extends PagedList<Item>>(list: List, page: List): List {
    const ids = new Set(page.items.map(getId));
    return { ...list, ...page, items: [...list.items.filter((item) => !ids.has(getId(item))), ...page.items] };
  },
});
export const ofItems = itemsBy(({ id }: { id: number }) => id);

/**
 * Pages shift when something is taken out of the list or put in. So the next one is that in which the first entry
 * stands that isn't held. When the service counts others than we do, the list has changed elsewhere, and is read anew.
 */
async function readOn<List extends { info: PageInfo }>(
  source: PagedSource<List>,
  isWanted: IsWanted,
  from: 'start' | 'held',
  least = source.count(source.getHeld()) + (from === 'held' ? 1 : 0),
): Promise<true | undefined> {
  const { getHeld, hold, request, count, join } = source;
  const held = getHeld();
  let list = from === 'held' ? held : undefined;
  let page = list ? Math.floor(count(list) / list.info.perPage) : 0;
  do {
    const next = await request(++page);
    if (!isWanted()) return undefined;
    // The user has changed the list meanwhile, and nobody knows whether the answer was made before or after that.
    if (getHeld() !== held) return readOn(source, isWanted, from, least);
    if (from === 'held' && next.info.totalCount !== held.info.totalCount)
      return readOn(source, isWanted, 'start', least);
    list = list ? join(list, next) : next;
  } while (page < list.info.pageCount && count(list) < least);
  hold(list);
  return true;
}

export type Pages = ReturnType<typeof pagesOf>;

/**
 * The reads of a list that comes page by page. They throw when a page fails, and what is held stays; a read that
 * concerns nobody any more answers nothing.
 */
export function pagesOf<List extends { info: PageInfo }>(reads: Reads, source: PagedSource<List>) {
  const isWhole = () => getIsWhole(source.getHeld());

  async function read(isWanted: IsWanted, from: 'start' | 'held') {
    try {
      return await readOn(source, isWanted, from);
    } catch (error) {
      if (isWanted()) throw error;
      return undefined;
    }
  }
  async function show(isWanted: IsWanted, from: 'start' | 'held') {
    source.showLoading?.(true);
    try {
      return await read(isWanted, from);
    } finally {
      if (isWanted() || !reads.isRunning()) source.showLoading?.(false);
    }
  }
  async function readRest(): Promise<boolean> {
    await reads.untilRead();
    const isDone = await reads.newest(async (isWanted) => {
      // It takes the place of a page that the user may have waited for.
      source.showLoading?.(false);
      while (!isWhole()) if (!(await read(isWanted, 'held'))) return false;
      return true;
    });
    return isDone || readRest();
  }

  return {
    /** All that is held: a first page alone would cut the list short under a reader who is further down. */
    renew: () => reads.newest((isWanted) => show(isWanted, 'start')),
    /** A list tells of its end once, even if it's just being read anew: then its next page follows that. */
    readNext: async () => {
      await reads.untilRead();
      return reads.nextPage(async (isWanted) => (isWhole() ? undefined : show(isWanted, 'held')));
    },
    /** Ends when the list is whole. Where it's read anew meanwhile, the rest follows that. */
    readRest,
  };
}
