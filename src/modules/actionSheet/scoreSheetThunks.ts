import { changeActionSheetModalStatus, getActionSheetModalContext, getActionSheetModalType } from '@/legacy/settings';
import { getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { runWhenSignedIn } from '@/modules/auth/runWhenSignedIn';
import { favoritesThunks } from '@/modules/favorites/favoritesThunks';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen, type ScreenName } from '@/modules/navigation/screenNames';
import { addIntoFavorites, toggleFavoriteAndRateScore } from '@/modules/score/favoriteActions';
import { createEventParam, getScoreMetaEvent } from '@/modules/score/scoreEvents';
import { saveScoreMetaInState } from '@/modules/score/scoreThunks';
import type { VLScore } from '@/records/VLScore';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { getStoreValue, store, type Thunk } from '@/store';

/** Returns event parameters for the open sheet: its type and, for the rating sheet, the reason for opening it. */
export function getSheetEventContext() {
  const context = getStoreValue(getActionSheetModalContext);
  return { source: getStoreValue(getActionSheetModalType), ...(context && { context }) };
}

/** Runs an action of the sheet that needs an account. For a guest, closes the sheet and asks them to sign in first. */
export const runSheetActionWhenSignedIn = <Result>(action: () => Result) =>
  runWhenSignedIn(action, {
    beforeSignIn() {
      reportEvent(AnalyticsEvents.RATING_AUTORIZATION_SHOW, getSheetEventContext());
      store.dispatch(changeActionSheetModalStatus(false));
    },
  });

const closeAndNavigate =
  (screenName: ScreenName, params: object): Thunk =>
  (dispatch) => {
    dispatch(changeActionSheetModalStatus(false));
    NavigationService.navigate(screenName, params);
  };

export const openProfileScreen = ({ authorId, authorName }: VLScore) =>
  closeAndNavigate(Screen.profileMain, { userId: authorId, userName: authorName });
export const openSongScreen = ({ songId }: VLScore) =>
  closeAndNavigate(Screen.songSheetmusic, { compositionId: songId });
export const openArtistScreen = ({ artistId }: VLScore) => closeAndNavigate(Screen.artist, { artistId });

export const openCommentsScreen =
  (score: VLScore): Thunk =>
  (dispatch) => {
    reportEvent(AnalyticsEvents.SCORE_VIEW_COMMENTS_CLICK, getScoreMetaEvent(score));
    dispatch(saveScoreMetaInState(score));
    dispatch(closeAndNavigate(Screen.comments, { scoreTitle: score.title, scoreId: score.id }));
  };

export const toggleFavorite =
  (score: VLScore): Thunk =>
  (dispatch, getState) => {
    const eventTitle = favoritesThunks.isInFavorites(score)
      ? AnalyticsEvents.SCORE_UNLIKE_CLICK
      : AnalyticsEvents.SCORE_LIKE_CLICK;
    reportEvent(eventTitle, { ...getScoreMetaEvent(score), ...createEventParam('placement', 'modal_info', 0) });
    // For a guest, this runs after the sign-in. Their account may already have the favorite, and a toggle would remove
    // it.
    const updateFavorite = getIsAuthorized(getState()) ? toggleFavoriteAndRateScore : addIntoFavorites;
    runSheetActionWhenSignedIn(() => void dispatch<Promise<unknown>>(updateFavorite(score, true)));
  };
