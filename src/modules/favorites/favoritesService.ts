import { apiEndpoints, getApi } from '@/api';
import { checkConnection } from '@/system';

const url = apiEndpoints.favoritesCollectionEndpoint;

export const favoritesService = {
  async performAddToFavoritesRequest(scoreId: number) {
    checkConnection();
    return getApi().post({ url, payload: { score_id: scoreId } });
  },

  async performRemoveFromFavoritesRequest(scoreId: number) {
    checkConnection();
    return getApi().delete({ url, params: { score_id: scoreId } });
  },
};
