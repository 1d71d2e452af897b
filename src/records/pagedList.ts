/** Which page of a list a reply holds, and how long the list is. */
export interface PageInfo {
  currentPage: number;
  pageCount: number;
  perPage: number;
  totalCount: number;
}

/** What is held of a list that comes page by page, with what the service said on the last page. */
export interface PagedList<Item> {
  items: Item[];
  info: PageInfo;
}

/** Entries on a page, where the service says nothing else. */
export const defaultPageSize = 20;

/** Before the first page. */
export const emptyPagedList: PagedList<never> = {
  items: [],
  info: { currentPage: 0, pageCount: 0, perPage: 0, totalCount: 0 },
};

/** Nothing follows what is held. */
export const isFullyLoaded = ({ info }: { info: PageInfo }) => info.currentPage >= info.pageCount;

/**
 * For a list that counts its pages: how many it still holds whole after entries were taken out. Others have moved up on the
 * service, so the page behind these is read again.
 */
export const countWholePages = (read = 0, { length }: readonly unknown[]) =>
  Math.min(read, Math.floor(length / defaultPageSize));

/** What a page brings that the list doesn't hold. */
export function getNewItems<Item extends { id: number }>(page: Item[], held: readonly { id: number }[]) {
  const ids = new Set(held.map(({ id }) => id));
  return page.filter(({ id }) => !ids.has(id));
}

/** The list after an entry has been taken out of it, here and on the service. */
export function withoutItem<List extends PagedList<{ id: number }>>(list: List, id: number): List {
  const items = list.items.filter((item) => item.id !== id);
  const totalCount = list.info.totalCount - (list.items.length - items.length);
  return { ...list, items, info: { ...list.info, totalCount } };
}
