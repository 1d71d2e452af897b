/*
 * Reads, adds and removes favorites through a single collection URL; failures are left to the
 * callers.
 */
import { apiEndpoints, checkReplyShape, getApi, createPageInfo } from '@/api';
import type { PageInfo } from '@/records/pagedList';
import type { Sorting } from '@/records/scoreSorting';
import { processFavoritesSourceData, type VLScore } from '@/records/VLScore';
import { checkConnection } from '@/system';

const url = apiEndpoints.favoritesCollectionEndpoint;

export const favoritesService = {
  async fetchFavorites({ kind, order }: Sorting, page: number) {
    // The order is sent as one word, so sorting by title in descending order gives `title_desc`.
    const params = { page, sort: `${kind}_${order}`, v: '1.2' };
    const { items, _meta } = await getApi().get<{ items: unknown; _meta?: PageInfo }>({
      url,
      params,
      needs: ['items'],
    });
    // Checks the processed items, so a reply of the wrong shape isn't taken for an empty list.
    const scores = checkReplyShape<VLScore[]>(processFavoritesSourceData(items), 'list');
    return { items: scores, info: createPageInfo(page, _meta) };
  },

  async performAddToFavoritesRequest(scoreId: number) {
    // Changes check the connection before they send anything, whereas reading goes straight to the
    // request.
    await checkConnection();
    return getApi().post({ url, payload: { score_id: scoreId }, needs: [] });
  },

  async performRemoveFromFavoritesRequest(scoreId: number) {
    await checkConnection();
    return getApi().delete({ url, params: { score_id: scoreId }, needs: [] });
  },
};
