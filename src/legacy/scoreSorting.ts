/** What lists of scores can be sorted by, and which way. */
export const TSortKindEnum = {
  TITLE: 'title',
  DATE_ADDED: 'date_added',
  DATE_CREATED: 'date_created',
  DATE_UPDATED: 'date_updated',
  VIEWS: 'views',
} as const;
export type TSortKindEnum = (typeof TSortKindEnum)[keyof typeof TSortKindEnum];

export const TSortOrderEnum = { ASC: 'asc', DESC: 'desc' } as const;
export type TSortOrderEnum = (typeof TSortOrderEnum)[keyof typeof TSortOrderEnum];
