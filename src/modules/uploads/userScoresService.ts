import { apiEndpoints, getApi, readPagination, readReply } from '@/api';
import type { UploadsQuery } from '@/legacy/userScores';
import { processUserScoresSourceData } from '@/records/VLScore';

const url = apiEndpoints.userCollectionEndpoint;

/** Scores that a user has uploaded. */
export const userScoresService = {
  async performGetUserScoresRequest(
    userId: number,
    { page, sort, searchText, perPage }: UploadsQuery & { page: number; perPage: number },
  ) {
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

    return {
      scores: processUserScoresSourceData(body),
      // By the records that came: an invalid one among them doesn't end the list.
      endReached: body.length < perPage,
      ...readPagination(response),
    };
  },

  deleteUserScoreRequest: (id: number) => getApi().delete({ url, params: { id } }),
};
