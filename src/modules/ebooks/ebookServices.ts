import { apiEndpoints as paths, getApi, type QueryParams } from '@/api';
import type { FilterModel } from './catalogue/filterModel';
import type { Ebook, EbookDetails, EbookReview, EbookSection } from './ebookRecord';
import type { Filters } from './ebooksStoreChunk';

const v = '1.1';
const pageSize = 20;

export const isLastPage = (page: Ebook[]) => page.length < pageSize;

export const requestSections = () =>
  getApi().get<EbookSection[]>({ url: paths.ebookSectionsEndpoint, params: { v }, needs: 'list' });

export const requestSectionPage = (uri: string, page: number) =>
  getApi().get<{ data: Ebook[] }>({
    url: paths.ebookSectionEndpoint,
    params: { v, uri, page, 'per-page': pageSize },
    needs: ['data'],
  });

export const requestSearchPage = (query: QueryParams, page: number) =>
  getApi().get<{ ebooks: Ebook[] }>({
    url: paths.ebookSearchEndpoint,
    params: { ...query, 'per-page': pageSize, page, v },
    needs: ['ebooks'],
  });

/** The groups to filter by, and how many songbooks each value would leave. */
export const requestFilters = (query: QueryParams) =>
  getApi().options<FilterModel>({
    url: paths.ebookSearchEndpoint,
    params: { ...query, v },
    needs: ['filters', 'filter_types', 'total_count'],
  });

export const quizEbooksService = (params: QueryParams) =>
  getApi().get<{ ebooks: Ebook[]; filters?: Filters }>({
    url: paths.ebookSearchEndpoint,
    params: { v, ...params },
    needs: ['ebooks'],
  });

export const requestDetails = (id: number) =>
  getApi().get<EbookDetails>({
    url: paths.ebookInfoEndpoint,
    params: { v: '1.3', id },
    needs: ['id', 'instruments', 'topics', 'rating'],
  });

export const requestSimilarPage = (ebookId: number, page: number) =>
  getApi().get<{ items: Ebook[] }>({
    url: paths.ebookSimilarEndpoint,
    params: { v, page, ebook_id: ebookId },
    needs: ['items'],
  });

/** Where the book's pages are. */
export const ebookContentService = ({ id }: { id: number }) =>
  getApi().get<{ url: string }>({ url: paths.ebookContentEndpoint, params: { v, ebook_id: id }, needs: ['url'] });

export const requestFavorites = (text?: string) =>
  getApi().get<{ ebooks: Ebook[] }>({
    url: paths.ebookFavoriteEndpoint,
    params: { v, page: 1, text },
    needs: ['ebooks'],
  });

const turn = (url: string, fields: QueryParams, isOn: boolean) =>
  isOn ? getApi().post({ url, payload: fields, needs: [] }) : getApi().delete({ url, params: fields, needs: [] });

export const sendFavorite = (id: number, isFavorite: boolean) => turn(paths.ebookFavoriteEndpoint, { id }, isFavorite);

export const sendRating = (id: number, rating: number) =>
  getApi().post({ url: paths.ebookRateEndpoint, payload: { id, rating }, needs: [] });

export interface ReviewsReply {
  comments: EbookReview[];
  total_count: number;
}

export const requestReviews = (ebookId: number) =>
  getApi().get<ReviewsReply>({
    url: paths.ebookCommentEndpoint,
    params: { ebook_id: ebookId },
    needs: ['comments', 'total_count'],
  });

export const sendReview = (ebookId: number, body: string) =>
  getApi().post<EbookReview>({
    url: paths.ebookCommentEndpoint,
    payload: { id: ebookId, body },
    needs: ['id', 'body', 'user'],
  });

export const sendReviewDeletion = (reviewId: number) =>
  getApi().delete({ url: paths.ebookCommentEndpoint, params: { id: reviewId }, needs: [] });

export const sendReviewLike = (reviewId: number, isLiked: boolean) =>
  turn(paths.contentLikeEndpoint, { object_id: reviewId, object: 'ebook_comment', v }, isLiked);
