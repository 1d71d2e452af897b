import { apiEndpoints, getApi } from '@/api';
import { processFavoritesSourceData } from '@/records/VLScore';
import { checkConnection } from '@/system';

const url = apiEndpoints.favoritesCollectionEndpoint;

interface FavoritesReply {
  items: unknown;
  _meta?: { pageCount?: number; totalCount?: number };
}

export const favoritesService = {
  async fetchFavorites({ kind, order }: { kind: string; order: string }, page: number) {
    const params = { page, sort: `${kind}_${order}`, v: '1.2' };
    const { items, _meta } = await getApi().get<FavoritesReply>({ url, params, needs: [] });
    const scores = processFavoritesSourceData(items);
    return { scores, pageCount: _meta?.pageCount || 1, totalCount: _meta?.totalCount ?? 0 };
  },

  async performAddToFavoritesRequest(scoreId: number) {
    checkConnection();
    return getApi().post({ url, payload: { score_id: scoreId } });
  },

  async performRemoveFromFavoritesRequest(scoreId: number) {
    checkConnection();
    return getApi().delete({ url, params: { score_id: scoreId } });
  },
};
