/*
 * Requests a user's uploaded scores page by page and deletes single scores. The reply's body
 * provides the items, and its headers provide the paging info.
 */
import { apiEndpoints, getApi, readPageHeaders, readReply } from '@/api';
import type { ScoresQuery } from '@/records/scoreSorting';
import { processUserScoresSourceData } from '@/records/VLScore';

const url = apiEndpoints.userCollectionEndpoint;
const perPage = 15;

/** Requests for the scores that a user has uploaded. */
export const userScoresService = {
  async performGetUserScoresRequest(userId: number, { sort, searchText }: ScoresQuery, page: number) {
    const params = {
      user_id: userId,
      page,
      sort: `${sort.kind}_${sort.order}`,
      text: searchText || undefined,
      'per-page': perPage,
      v: '1.2',
    };
    // `returnJSON: false` asks for the response itself, because `readPageHeaders` below needs it
    // in addition to the parsed list.
    const response = await getApi().get<Response>({ url, params, config: { returnJSON: false } });
    const reply = await readReply<unknown[]>(response, 'list');

    return { items: processUserScoresSourceData(reply), info: readPageHeaders(page, perPage, response) };
  },

  deleteUserScoreRequest: (id: number) => getApi().delete({ url, params: { id }, needs: [] }),
};
