import { apiEndpoints, getApi, readReply } from '@/api';
import type { TSortKindEnum, TSortOrderEnum } from '@/legacy/scoreSorting';
import { processUserScoresSourceData } from '@/legacy/VLScore';

const url = apiEndpoints.userCollectionEndpoint;

interface Page {
  page: number;
  sort: { kind: TSortKindEnum; order: TSortOrderEnum };
  searchText?: string;
  perPage: number;
}

/** Scores that a user has uploaded. */
export const userScoresService = {
  async performGetUserScoresRequest(userId: number, { page, sort, searchText, perPage }: Page) {
    const params = {
      user_id: userId,
      page,
      sort: `${sort.kind}_${sort.order}`,
      text: searchText || undefined,
      'per-page': perPage,
      v: '1.2',
    };
    const response = await getApi().get<Response>({ url, params, config: { returnJSON: false } });
    const body = await readReply<unknown[]>(response, 'list');
    const readCount = (name: string, missing: number) =>
      parseInt(response.headers.get(`X-Pagination-${name}`) ?? '', 10) || missing;
    return {
      scores: processUserScoresSourceData(body),
      totalPages: readCount('Page-Count', 1),
      totalItems: readCount('Total-Count', 0),
      currentPage: readCount('Current-Page', 1),
    };
  },

  deleteUserScoreRequest: (id: number) => getApi().delete({ url, params: { id } }),
};
