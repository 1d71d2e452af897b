import {
  addScoreToFavorites,
  changeFavoritesUpdatingStatus,
  getFavoriteScoresState,
  removeScoreFromFavorites,
} from '@/legacy/favoriteScores';
import type { VLScore } from '@/legacy/VLScore';
import { getStoreValue, type Thunk } from '@/store';
import { favoritesService } from './favoritesService';

type Score = Pick<VLScore, 'id'> & Partial<VLScore>;

/** The service answers first, then the list and the record follow. A failure reaches the caller. */
const changeFavorites =
  (score: Score, isFavorite: boolean): Thunk<Promise<void>> =>
  async (dispatch) => {
    dispatch(changeFavoritesUpdatingStatus(true));
    try {
      if (isFavorite) await favoritesService.performAddToFavoritesRequest(score.id);
      else await favoritesService.performRemoveFromFavoritesRequest(score.id);
      // Lists that hold this very record show its new heart.
      score.isFavorite = isFavorite;
      dispatch((isFavorite ? addScoreToFavorites : removeScoreFromFavorites)(score as VLScore));
    } finally {
      dispatch(changeFavoritesUpdatingStatus(false));
    }
  };

export const favoritesThunks = {
  /** Until the user's list has been loaded, the record tells. */
  isInFavorites(score?: Score | null) {
    if (!score) return false;
    const { scoreIds } = getStoreValue(getFavoriteScoresState);
    return scoreIds.length ? scoreIds.includes(score.id) : !!score.isFavorite;
  },
  addToFavorites: (score: Score) => changeFavorites(score, true),
  removeFromFavorites: (score: Score) => changeFavorites(score, false),
};
