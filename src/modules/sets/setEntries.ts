import { changeActionSheetModalStatus } from '@/legacy/settings';
import { translate } from '@/locale';
import { getUserId } from '@/modules/auth/authStoreChunk';
import { runWhenSignedIn } from '@/modules/auth/runWhenSignedIn';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { navigationThunks } from '@/modules/navigation/navigationThunks';
import { Screen } from '@/modules/navigation/screenNames';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import type { Thunk } from '@/store';
import { fetchSets } from './setsThunks';

/** Runs a thunk with the user's id. Guests sign in first, as sets belong to an account. */
const withAccount =
  (proceed: (userId: number) => Thunk): Thunk =>
  (dispatch, getState) => {
    function open() {
      const userId = getUserId(getState());
      if (userId) dispatch(proceed(userId));
    }
    const onGuest = () => dispatch(changeActionSheetModalStatus(false));
    dispatch(runWhenSignedIn(open, { onGuest, afterSheet: true }));
  };

/** Opens the screen where the user selects the sets for a score. */
export const addIntoSet = (score: ScoreRecord) =>
  withAccount((userId) => (dispatch) => {
    dispatch(changeActionSheetModalStatus(false));
    void dispatch(fetchSets(userId));
    NavigationService.navigate(Screen.addSet, { score, userId });
  });

export const openMySets = () =>
  withAccount((userId) => (dispatch) => {
    void dispatch(navigationThunks.setScreen('MyProfileSet'));
    const params = { userId, userName: translate('user.my'), customScreenName: 'LibraryMySets' };
    NavigationService.navigate(Screen.profileSet, params);
  });
