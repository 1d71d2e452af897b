/** Position of a page in its list, and the size of the whole list. */
export interface PageInfo {
  currentPage: number;
  pageCount: number;
  perPage: number;
  totalCount: number;
}

/** Loaded part of a list, with the `info` of the last loaded page. */
export interface PagedList<Item> {
  items: Item[];
  info: PageInfo;
}

/** Number of items on a page, unless the service reports another one. */
export const defaultPageSize = 20;

/** Initial value of a list whose first page hasn't loaded. */
export const emptyPagedList: PagedList<never> = {
  items: [],
  info: { currentPage: 0, pageCount: 0, perPage: 0, totalCount: 0 },
};

/** Whether there are no further pages. Also true before the first page has loaded. */
export const isFullyLoaded = ({ info }: { info: PageInfo }) => info.currentPage >= info.pageCount;

/**
 * Returns how many complete pages a list still has after items were removed. Then load the next page again, because
 * later items have moved up on the service.
 */
export const countWholePages = (loadedPageCount = 0, { length }: readonly unknown[]) =>
  Math.min(loadedPageCount, Math.floor(length / defaultPageSize));

/** Returns the items of a page that the list doesn't contain yet. */
export function getNewItems<Item extends { id: number }>(page: Item[], existingItems: readonly { id: number }[]) {
  const existingIds = new Set(existingItems.map(({ id }) => id));
  return page.filter(({ id }) => !existingIds.has(id));
}

/** Returns the list without an item that was removed on the service. Only lowers the total if the item had loaded. */
export function withoutItem<List extends PagedList<{ id: number }>>(list: List, id: number): List {
  const items = list.items.filter((item) => item.id !== id);
  const totalCount = list.info.totalCount - (list.items.length - items.length);
  return { ...list, items, info: { ...list.info, totalCount } };
}
