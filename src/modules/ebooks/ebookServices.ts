/*
 * Builds the requests to the songbook endpoints and checks that each reply has the fields named in
 * `needs`. Requests for a bare list of songbooks go through `requestList`, which adds the API
 * version and checks each book, so that a malformed one rejects the request instead of breaking a
 * row later. Hearts and likes go through `sendToggle`. Nothing is cached or stored here, and
 * failures are left to the caller.
 */
import { apiEndpoints, checkReplyShape, getApi, type QueryParams } from '@/api';
import type { FilterModel } from './catalogue/filterModel';
import type { Ebook, EbookDetails, EbookReview, EbookSection } from './ebookRecord';

export interface FilterItem {
  id?: string | number;
  type?: string;
  name: string;
}
export type Filters = Record<string, FilterItem[]>;

const v = '1.1';
const pageSize = 20;

/**
 * A page with fewer than 20 books is the last one. 45 books arrive as 20, 20 and 5, so the third
 * page ends the list. With exactly 20 books the first page looks full, and only the empty second
 * page ends it.
 */
export const isLastPage = (ebooks: Ebook[]) => ebooks.length < pageSize;

/** Throws if there's no list, or if a songbook lacks a field that its row needs. */
const checkEbooks = (list: unknown) =>
  checkReplyShape<unknown[]>(list, 'list').map((ebook) =>
    checkReplyShape<Ebook>(ebook, ['id', 'genres', 'topics', 'instruments']),
  );

/** Requests a list of songbooks. `field` is the field of the reply that contains the list. */
async function requestList(url: string, params: QueryParams, field: 'data' | 'ebooks' | 'items') {
  // `v` comes after the spread, so a `v` in `params` can't replace it. `field` is both the
  // required field and the one that is read.
  const reply = await getApi().get<Record<typeof field, unknown>>({ url, params: { ...params, v }, needs: [field] });
  return checkEbooks(reply[field]);
}

export async function requestEbookSections() {
  const sections = await getApi().get<EbookSection[]>({
    url: apiEndpoints.ebookSectionsEndpoint,
    params: { v },
    needs: 'list',
  });
  // One malformed songbook makes the whole feed reject, not just its own section.
  return sections.map((section) => ({ ...section, data: checkEbooks(section.data) }));
}

export const requestSectionEbooks = (uri: string, page: number) =>
  requestList(apiEndpoints.ebookSectionEndpoint, { uri, page, 'per-page': pageSize }, 'data');

export const requestMatchingEbooks = (query: QueryParams, page: number) =>
  requestList(apiEndpoints.ebookSearchEndpoint, { ...query, page, 'per-page': pageSize }, 'ebooks');

export const requestSimilarEbooks = (ebookId: number, page: number) =>
  requestList(apiEndpoints.ebookSimilarEndpoint, { ebook_id: ebookId, page }, 'items');

export const requestFavoriteEbooks = (text?: string) =>
  requestList(apiEndpoints.ebookFavoriteEndpoint, { page: 1, text }, 'ebooks');

/** Requests the available filters, each with the number of songbooks that it would find. */
export async function requestEbookFilters(query: QueryParams) {
  // Uses the same URL as the search but the OPTIONS method, so a query means the same in both.
  const filterModel = await getApi().options<FilterModel>({
    url: apiEndpoints.ebookSearchEndpoint,
    params: { ...query, v },
    needs: ['filters', 'filter_types', 'total_count'],
  });
  // `needs` names only the top-level fields, so each group inside `filters` is checked here.
  for (const group of Object.values(filterModel.filters)) checkReplyShape<unknown[]>(group, 'list');
  return filterModel;
}

/**
 * Here `params` comes after `v`, so a caller can choose another version, unlike in `requestList`.
 * The books themselves aren't checked one by one.
 */
export const quizEbooksService = (params: QueryParams) =>
  getApi().get<{ ebooks: Ebook[]; filters?: Filters }>({
    url: apiEndpoints.ebookSearchEndpoint,
    params: { v, ...params },
    needs: ['ebooks'],
  });

/**
 * Has its own API version, so a change of `v` doesn't affect the details.
 */
export const requestEbookDetails = (id: number) =>
  getApi().get<EbookDetails>({
    url: apiEndpoints.ebookInfoEndpoint,
    params: { v: '1.3', id },
    needs: ['id', 'genres', 'instruments', 'topics', 'rating'],
  });

/** Requests the URL that the reader opens. */
export const ebookContentService = ({ id }: { id: number }) =>
  getApi().get<{ url: string }>({
    url: apiEndpoints.ebookContentEndpoint,
    params: { v, ebook_id: id },
    needs: ['url'],
  });

/**
 * Turning on is a POST with the fields in its payload, and turning off is a DELETE with the same
 * fields in its query. For example, removing the heart of book 7 sends a DELETE with `id` 7.
 */
const sendToggle = (url: string, fields: QueryParams, isOn: boolean) =>
  isOn ? getApi().post({ url, payload: fields, needs: [] }) : getApi().delete({ url, params: fields, needs: [] });

export const sendEbookFavorite = (id: number, isFavorite: boolean) =>
  sendToggle(apiEndpoints.ebookFavoriteEndpoint, { id }, isFavorite);

export const sendEbookRating = (id: number, rating: number) =>
  getApi().post({ url: apiEndpoints.ebookRateEndpoint, payload: { id, rating }, needs: [] });

export interface ReviewsReply {
  comments: EbookReview[];
  total_count: number;
}

export const requestReviews = (ebookId: number) =>
  getApi().get<ReviewsReply>({
    url: apiEndpoints.ebookCommentEndpoint,
    params: { ebook_id: ebookId },
    needs: ['comments', 'total_count'],
  });

/**
 * The `id` sent is that of the songbook, but the `id` in the reply is that of the new review.
 * `sendReviewDeletion` needs the latter.
 */
export const sendReview = ({ ebookId, body, key }: { ebookId: number; body: string; key?: string }) =>
  getApi().post<EbookReview>({
    url: apiEndpoints.ebookCommentEndpoint,
    key,
    payload: { id: ebookId, body },
    needs: ['id', 'body', 'user'],
  });

export const sendReviewDeletion = (reviewId: number) =>
  getApi().delete({ url: apiEndpoints.ebookCommentEndpoint, params: { id: reviewId }, needs: [] });

export const sendReviewLike = (reviewId: number, isLiked: boolean) =>
  sendToggle(apiEndpoints.contentLikeEndpoint, { object_id: reviewId, object: 'ebook_comment', v }, isLiked);
