/*
 * Holds the actions of a score's sheet as thunks. Those that lead to another screen go through
 * `goTo`, while the favorite toggle leaves the status of the sheet alone and may ask for a sign-in
 * first.
 */
import { changeActionSheetModalStatus } from '@/legacy/settings';
import type { VLScore } from '@/legacy/VLScore';
import { getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { favoritesThunks } from '@/modules/favorites/favoritesThunks';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { toggleFavoriteAndRateScore } from '@/modules/score/favoriteActions';
import { createEventValue, getScoreMetaEvent } from '@/modules/score/scoreEvents';
import { saveScoreMetaInState } from '@/modules/score/scoreThunks';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import type { Thunk } from '@/store';
import { askForSignIn } from './useSheetRating';

const goTo =
  (...[screen, params]: Parameters<typeof NavigationService.navigate>): Thunk =>
  (dispatch) => {
    // The sheet is driven by the store and not by the navigation, so it has to be closed here or
    // its status would still be open on the next screen.
    dispatch(changeActionSheetModalStatus(false));
    NavigationService.navigate(screen, params);
  };

/** Where the score's sheet leads. */
export const openProfileScreen = ({ authorId, authorName }: VLScore) => goTo(Screen.profileMain, { userId: authorId, userName: authorName });
export const openSongScreen = ({ songId }: VLScore) => goTo(Screen.songSheetmusic, { compositionId: songId });
export const openArtistScreen = ({ artistId }: VLScore) => goTo(Screen.artist, { artistId });

export const openCommentsScreen =
  (score: VLScore): Thunk =>
  (dispatch) => {
    reportEvent(AnalyticsEvents.SCORE_VIEW_COMMENTS_CLICK, getScoreMetaEvent(score));
    // Saved before the navigation, so the state has the score's data when the comments open.
    dispatch(saveScoreMetaInState(score));
    dispatch(goTo(Screen.comments, { scoreTitle: score.title, scoreId: score.id }));
  };

export const toggleFavorite =
  (score: VLScore): Thunk =>
  (dispatch, getState) => {
    // Chosen before the toggle, as it depends on the present state: a score that is a favorite now
    // reports an unlike. After the toggle it would be the reverse.
    const event = favoritesThunks.isInFavorites(score) ? AnalyticsEvents.SCORE_UNLIKE_CLICK : AnalyticsEvents.SCORE_LIKE_CLICK;
    reportEvent(event, { ...getScoreMetaEvent(score), ...createEventValue('placement', 'modal_info', 0) });
    // For a guest the whole thunk is handed over as a callback, and when it runs it checks the
    // authorization anew.
    if (getIsAuthorized(getState())) void dispatch(toggleFavoriteAndRateScore(score, true));
    else dispatch(askForSignIn(() => dispatch(toggleFavorite(score))));
  };
