import { changeActionSheetModalStatus } from '@/legacy/settings';
import { authStoreChunk, getIsAuthorized, getUserId } from '@/modules/auth/authStoreChunk';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import type { Thunk } from '@/store';

/** In ms: the sheet goes before the sign-in comes. */
const signInDelay = 150;

/** Lets the user choose the sets for a score; a guest signs in first. */
export const addIntoSet =
  (score: ScoreRecord): Thunk =>
  (dispatch, getState) => {
    dispatch(changeActionSheetModalStatus(false));
    if (getIsAuthorized(getState()))
      return NavigationService.navigate(Screen.addSet, { score, userId: getUserId(getState()) });
    setTimeout(() => dispatch(authStoreChunk.actions.presentAuthModal(() => dispatch(addIntoSet(score)))), signInDelay);
  };
