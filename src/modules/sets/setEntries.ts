import { changeActionSheetModalStatus } from '@/legacy/settings';
import { translate } from '@/locale';
import { getUserId } from '@/modules/auth/authStoreChunk';
import { type GuestOptions, runWhenSignedIn } from '@/modules/auth/runWhenSignedIn';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { navigationThunks } from '@/modules/navigation/navigationThunks';
import { Screen } from '@/modules/navigation/screenNames';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { store, type Thunk } from '@/store';
import { fetchSets } from './setsThunks';

/** Creates a thunk that calls `proceed` with the user's id. Guests sign in first, as sets belong to an account. */
const withAccount =
  (proceed: (userId: number) => void, options?: GuestOptions): Thunk =>
  (_, getState) =>
    runWhenSignedIn(() => {
      const userId = getUserId(getState());
      if (userId) proceed(userId);
    }, options);

const closeSheet = () => store.dispatch(changeActionSheetModalStatus(false));

/** Opens the screen where the user selects the sets for a score. */
export const addIntoSet = (score: ScoreRecord) =>
  withAccount(
    (userId) => {
      closeSheet();
      void store.dispatch(fetchSets(userId));
      NavigationService.navigate(Screen.addSet, { score, userId });
    },
    { beforeSignIn: closeSheet, shouldWaitForSheet: true },
  );

export const openMySets = () =>
  withAccount((userId) => {
    void store.dispatch(navigationThunks.setScreen('MyProfileSet'));
    const params = { userId, userName: translate('user.my'), customScreenName: 'LibraryMySets' };
    NavigationService.navigate(Screen.profileSet, params);
  });
