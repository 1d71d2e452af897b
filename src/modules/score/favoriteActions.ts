import { changeOptimistically, trackChange } from '@/api';
import { succeeds } from '@/core';
import { getCommonScoresState } from '@/legacy/commonScores';
import { ActionSheetContexts, changeActionSheetModalStatus, closeScoreSheet } from '@/legacy/settings';
import { translate } from '@/locale';
import { authStoreChunk, getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { runWhenSignedIn } from '@/modules/auth/runWhenSignedIn';
import { favoritesThunks } from '@/modules/favorites/favoritesThunks';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { getStoreValue, store, type Thunk, waitForState } from '@/store';
import { ensureNetwork } from '@/system';
import { showAlertNotification } from '@/ui';
import { perScreenScores } from './perScreenScores';
import { canShowRateModal, showRateScore } from './ratingPrompt';
import { getScoreMetaEvent } from './scoreEvents';
import type { ScoreRecord } from './scoreRecord';
import { isScoreOpen, scoreStoreChunk } from './scoreStoreChunk';

/** Updates the heart on every score screen that has this score. */
function showHeart({ id }: ScoreRecord, isFavorite: boolean) {
  if (getStoreValue(isScoreOpen(id))) store.dispatch(scoreStoreChunk.actions.toggleFavorite(isFavorite));
  perScreenScores.change(id, (score) => ({ ...score, isFavorite }));
}

/** Whether the score's heart is full right now. Looks it up, because `score` may be older than the last tap. */
const isCurrentlyFavorite = (score: ScoreRecord) =>
  getStoreValue(isScoreOpen(score.id))
    ? !!getStoreValue(scoreStoreChunk.props.getCurrentScore)?.isFavorite
    : favoritesThunks.isInFavorites(score);

/**
 * Changes the heart at once, and the lists of favorites after the response. Resolves to false if the request has failed
 * or a later tap has changed the heart back. In both cases, don't show a message about the change.
 */
async function updateFavorite(score: ScoreRecord, shouldBeFavorite: boolean) {
  const isAccepted = await changeOptimistically({
    key: `score ${score.id} heart`,
    isOn: shouldBeFavorite,
    show: (isFavorite) => showHeart(score, isFavorite),
    send: (isFavorite) => {
      const methodName = isFavorite ? 'addToFavorites' : 'removeFromFavorites';
      return succeeds(store.dispatch(favoritesThunks[methodName](score)), methodName);
    },
    onRetry: () => store.dispatch(shouldBeFavorite ? addIntoFavorites(score) : removeFromFavorites(score)),
  });
  return isAccepted && isCurrentlyFavorite(score) === shouldBeFavorite;
}

/** Shows a full heart to a guest who is asked to sign in, and an empty one again if they give up. */
async function showGuestsHeart(score: ScoreRecord) {
  showHeart(score, true);
  const signInEnd = waitForState((state) => !authStoreChunk.props.getModalAction(state));
  await trackChange(`score ${score.id} guest`, signInEnd);
  if (!getStoreValue(getIsAuthorized)) showHeart(score, false);
}

export const showAddedToFavoritesAlert = (_score: ScoreRecord) =>
  showAlertNotification({ title: translate('alertNotifications.favorites.add') });

/** Resolves to true if the score is a favorite now. With `shouldSkipRating`, the app doesn't ask for a rating. */
export const addIntoFavorites =
  (score: ScoreRecord, shouldSkipRating = false): Thunk<Promise<boolean>> =>
  async (dispatch, getState) => {
    reportEvent(
      AnalyticsEvents.SCORE_FAVORITES_ADD_OLD,
      getScoreMetaEvent(score, getCommonScoresState(getState()).isOffScores),
    );
    reportEvent(AnalyticsEvents.SCORE_LIKE, getScoreMetaEvent(score));
    if (!(await updateFavorite(score, true))) return false;
    closeScoreSheet();
    if (shouldSkipRating || !canShowRateModal(getState, score)) showAddedToFavoritesAlert(score);
    else dispatch(showRateScore(score, ActionSheetContexts.FAVORITE));
    return true;
  };

export const removeFromFavorites =
  (score: ScoreRecord): Thunk<Promise<boolean>> =>
  async () => {
    const eventParams = getScoreMetaEvent(score, getStoreValue(getCommonScoresState).isOffScores);
    reportEvent(AnalyticsEvents.SCORE_UNLIKE, getScoreMetaEvent(score));
    // Each removal is reported twice on purpose: these two events have the same title.
    reportEvent(AnalyticsEvents.SCORE_FAVORITES_REMOVE_OLD, eventParams);
    reportEvent(AnalyticsEvents.SCORE_FAVORITE_REMOVE, eventParams);
    if (!(await updateFavorite(score, false))) return false;
    closeScoreSheet();
    showAlertNotification({ title: translate('alertNotifications.favorites.remove_exp') });
    return true;
  };

/** Handles a tap on a score's heart. */
export const toggleFavoriteAndRateScore =
  (score: ScoreRecord, shouldSkipRating = false): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    if (!(await succeeds(ensureNetwork()))) return;
    if (getIsAuthorized(getState()) && isCurrentlyFavorite(score)) return void dispatch(removeFromFavorites(score));
    runWhenSignedIn(() => void dispatch(addIntoFavorites(score, shouldSkipRating)), {
      beforeSignIn: () => dispatch(changeActionSheetModalStatus(false)),
    });
    if (!getIsAuthorized(getState())) void showGuestsHeart(score);
  };
