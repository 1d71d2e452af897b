import { getCommonScores } from '@/legacy/commonScores';
import { ActionSheetContexts, changeActionSheetModalStatus } from '@/legacy/settings';
import { translate } from '@/locale';
import { authStoreChunk, getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { favoritesThunks } from '@/modules/favorites/favoritesThunks';
import { canShowRateModal, showRateScore } from '@/modules/rating/ratingPrompt';
import { AnalyticsEvents, reportEvent, sendMessage } from '@/reporting';
import { getStoreValue, store, type Thunk } from '@/store';
import { ensureNetwork } from '@/system';
import { showAlertNotification } from '@/ui';
import { getScoreMetaEvent } from './scoreEvents';
import type { ScoreRecord } from './scoreRecord';
import { isScoreOpen, scoreStoreChunk } from './scoreStoreChunk';

/** The heart of the open score, if that is the one. */
const showHeart =
  ({ id }: ScoreRecord, isFavorite: boolean): Thunk =>
  (dispatch, getState) => {
    if (isScoreOpen(id)(getState())) dispatch(scoreStoreChunk.actions.toggleFavorite(isFavorite));
  };

/** The heart changes at the tap; when nothing came of it, it shows again what the record says. */
const restoreHeart = (score: ScoreRecord) => showHeart(score, !!score.isFavorite);

/** The sign-in has been closed, and there is still nobody signed in. */
function onSignInGivenUp(handler: () => void) {
  const stop = store.subscribe(() => {
    if (getStoreValue(authStoreChunk.props.getIsVisible)) return;
    stop();
    if (!getStoreValue(getIsAuthorized)) handler();
  });
}

export const showAddedToFavoritesAlert = (_score: ScoreRecord) =>
  showAlertNotification({ title: translate('alertNotifications.favorites.add') });

/** Tells whether the score is a favourite now. A quiet one doesn't ask for a rating. */
export const addIntoFavorites =
  (score: ScoreRecord, isQuiet = false): Thunk<Promise<boolean>> =>
  async (dispatch, getState) => {
    if (!getIsAuthorized(getState())) {
      dispatch(changeActionSheetModalStatus(false));
      dispatch(authStoreChunk.actions.presentAuthModal(() => void dispatch(addIntoFavorites(score, isQuiet))));
      onSignInGivenUp(() => dispatch(restoreHeart(score)));
      return false;
    }
    reportEvent(
      AnalyticsEvents.SCORE_FAVORITES_ADD_OLD,
      getScoreMetaEvent(score, getCommonScores(getState()).isOffScores),
    );
    reportEvent(AnalyticsEvents.SCORE_LIKE, getScoreMetaEvent(score));
    try {
      await dispatch(favoritesThunks.addToFavorites(score));
      dispatch(changeActionSheetModalStatus(false));
      if (isQuiet || !canShowRateModal(getState, score)) showAddedToFavoritesAlert(score);
      else dispatch(showRateScore(score, ActionSheetContexts.FAVORITE));
      return true;
    } catch (error) {
      sendMessage('addToFavorites', error);
      dispatch(restoreHeart(score));
      return false;
    }
  };

export const removeFromFavorites =
  (score: ScoreRecord): Thunk<Promise<boolean>> =>
  async (dispatch, getState) => {
    const listed = getScoreMetaEvent(score, getCommonScores(getState()).isOffScores);
    reportEvent(AnalyticsEvents.SCORE_UNLIKE, getScoreMetaEvent(score));
    // Two counters hear of a removal, under one title.
    reportEvent(AnalyticsEvents.SCORE_FAVORITES_REMOVE_OLD, listed);
    reportEvent(AnalyticsEvents.SCORE_FAVORITE_REMOVE, listed);
    try {
      await dispatch(favoritesThunks.removeFromFavorites(score));
      dispatch(changeActionSheetModalStatus(false));
      showAlertNotification({ title: translate('alertNotifications.favorites.remove_exp') });
      return true;
    } catch (error) {
      sendMessage('removeFromFavorites', error);
      dispatch(restoreHeart(score));
      return false;
    }
  };

/** A tap on the heart. */
export const toggleFavoriteAndRateScore =
  (score: ScoreRecord, isQuiet = false): Thunk<Promise<void>> =>
  async (dispatch) => {
    try {
      await ensureNetwork();
    } catch {
      return;
    }
    const { isFavorite } = score;
    void dispatch(isFavorite ? removeFromFavorites(score) : addIntoFavorites(score, isQuiet));
    dispatch(showHeart(score, !isFavorite));
  };
