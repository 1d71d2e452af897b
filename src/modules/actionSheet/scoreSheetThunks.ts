import { changeActionSheetModalStatus, getActionSheetModalContext, getActionSheetModalType } from '@/legacy/settings';
import { authStoreChunk, getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { favoritesThunks } from '@/modules/favorites/favoritesThunks';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen, type ScreenName } from '@/modules/navigation/screenNames';
import { toggleFavoriteAndRateScore } from '@/modules/score/favoriteActions';
import { createEventValue, getScoreMetaEvent } from '@/modules/score/scoreEvents';
import { saveScoreMetaInState } from '@/modules/score/scoreThunks';
import type { VLScore } from '@/records/VLScore';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { getStoreValue, type Thunk } from '@/store';

/** What the events of this sheet tell of where it came from. */
export function getEventContext() {
  const context = getStoreValue(getActionSheetModalContext);
  return { source: getStoreValue(getActionSheetModalType), ...(context && { context }) };
}

/** Hides the sheet for the sign-in; what the user wanted follows it. */
export const askForSignIn =
  (next: () => void): Thunk =>
  (dispatch) => {
    reportEvent(AnalyticsEvents.RATING_AUTORIZATION_SHOW, getEventContext());
    dispatch(changeActionSheetModalStatus(false));
    dispatch(authStoreChunk.actions.presentAuthModal(next));
  };

const goTo =
  (screen: ScreenName, params: object, way: 'navigate' | 'push' = 'navigate'): Thunk =>
  (dispatch) => {
    dispatch(changeActionSheetModalStatus(false));
    NavigationService[way](screen, params);
  };

/** Where the score's sheet leads. */
export const openProfileScreen = ({ authorId, authorName }: VLScore) =>
  goTo(Screen.profileMain, { userId: authorId, userName: authorName });
export const openSongScreen = ({ songId }: VLScore) => goTo(Screen.songSheetmusic, { compositionId: songId }, 'push');
export const openArtistScreen = ({ artistId }: VLScore) => goTo(Screen.artist, { artistId }, 'push');

export const openCommentsScreen =
  (score: VLScore): Thunk =>
  (dispatch) => {
    reportEvent(AnalyticsEvents.SCORE_VIEW_COMMENTS_CLICK, getScoreMetaEvent(score));
    dispatch(saveScoreMetaInState(score));
    dispatch(goTo(Screen.comments, { scoreTitle: score.title, scoreId: score.id }));
  };

export const toggleFavorite =
  (score: VLScore): Thunk =>
  (dispatch, getState) => {
    const event = favoritesThunks.isInFavorites(score)
      ? AnalyticsEvents.SCORE_UNLIKE_CLICK
      : AnalyticsEvents.SCORE_LIKE_CLICK;
    reportEvent(event, { ...getScoreMetaEvent(score), ...createEventValue('placement', 'modal_info', 0) });
    if (getIsAuthorized(getState())) void dispatch(toggleFavoriteAndRateScore(score, true));
    else dispatch(askForSignIn(() => dispatch(toggleFavorite(score))));
  };
