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

/** Before the first page. */
export const emptyPagedList: PagedList<never> = {
  items: [],
  info: { currentPage: 0, pageCount: 0, perPage: 0, totalCount: 0 },
};

/** Nothing follows what is held. */
export const getIsWhole = ({ info }: { info: PageInfo }) => info.currentPage >= info.pageCount;

/** The list after an entry has been taken out of it, here and on the service. */
export function withoutItem<List extends PagedList<{ id: number }>>(list: List, id: number): List {
  const items = list.items.filter((item) => item.id !== id);
  const totalCount = list.info.totalCount - (list.items.length - items.length);
  return { ...list, items, info: { ...list.info, totalCount } };
}
