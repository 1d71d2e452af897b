/*
 * Connects ProfileCard to the store for the signed-in user. Focus starts one load of the profile
 * and the scores, the results come back through the selectors, and the card is rendered from them.
 * Since it passes no onFollowPress, the card has no follow button.
 */
import { useLoadStatus } from '@/api';
import { getIsOffline } from '@/core';
import { getUserProfileInfo } from '@/legacy/users';
import { getMyScoresTotalNumber } from '@/legacy/userScores';
import { translate } from '@/locale';
import { useAppNavigation, useOnFocus } from '@/modules/navigation/navigationHooks';
import { navigationThunks } from '@/modules/navigation/navigationThunks';
import { Screen } from '@/modules/navigation/screenNames';
import { updateMyScores } from '@/modules/uploads/userScoresThunks';
import { fetchUserInfo } from '@/modules/users/userThunks';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { type RootState, useActions, useValues } from '@/store';
import { ProfileCard } from './ProfileCard';

/** Profile card of the signed-in user. Reloads when the user returns to the screen and when the device reconnects. */
export function OwnProfileCard({ userId }: { userId: number }) {
  const { navigate } = useAppNavigation();
  const [profile, scoresNumber, isOffline] = useValues(
    [(state: RootState) => getUserProfileInfo(userId, state), getMyScoresTotalNumber, getIsOffline],
    [userId],
  );
  const actions = useActions({ fetchUserInfo, updateMyScores, ...navigationThunks });
  // One status covers both requests, so loading lasts until both succeed or one of them fails.
  const { load, isLoading } = useLoadStatus(() =>
    Promise.all([actions.fetchUserInfo(userId), actions.updateMyScores()]),
  );
  // isOffline is a dependency, so the effect runs again when the connection returns. While offline
  // it starts nothing.
  useOnFocus(() => (isOffline ? undefined : load()), [isOffline, load]);

  // Zero stands in until the profile arrives and is also what the analytics event then reports.
  // ProfileCard still shows a dash, because it checks the profile itself.
  const setsCount = profile?.setsCount ?? 0;
  function openSets() {
    reportEvent(AnalyticsEvents.SETS_OPEN, { type: 'my', elements: setsCount });
    void actions.setScreen('MyProfileSets');
    navigate(Screen.profileSet, { userId, userName: translate('user.my') });
  }

  return (
    <ProfileCard
      userId={userId}
      userProfileInfo={profile}
      isLoading={isLoading && !isOffline}
      scoresNumber={scoresNumber}
      sets={setsCount}
      openScores={() => navigate(Screen.mySheetmusic)}
      openSets={openSets}
    />
  );
}
