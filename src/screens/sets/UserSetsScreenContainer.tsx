/*
 * Shows the sets of one user, who may be given by id or only by name. The resolved id drives
 * everything else: which sets are read from the store, what is fetched on focus, whether the
 * viewer is the owner and under which name the screen is tracked. The fetch writes to the store,
 * and the list is rendered from there.
 */
import { useEffect } from 'react';
import { useLoadStatus } from '@/api';
import { getSetsFn, type ScoreSet } from '@/legacy/users';
import { translate, translateLowercase } from '@/locale';
import { authStoreChunk, getUserId } from '@/modules/auth/authStoreChunk';
import { useAppNavigation, useAppRoute, useOnFocus } from '@/modules/navigation/navigationHooks';
import { navigationThunks } from '@/modules/navigation/navigationThunks';
import { Screen } from '@/modules/navigation/screenNames';
import { fetchSets } from '@/modules/sets/setsThunks';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { useActions, useValues } from '@/store';
import { ListLoaderComponent, LoadingError, NavigationIconButton, NoMatches, ScreenLayoutWrapperElement } from '@/ui';
import { UserEmptySets } from './UserEmptySets';
import { UserSetsHeaderContainer } from './UserSetsHeaderContainer';
import { UserSetsList } from './UserSetsList';

interface Params {
  userId: number;
  userName: string;
  /**
   * Takes precedence over the name that is derived from ownership.
   */
  customScreenName: string;
}

export default function UserSetsScreenContainer() {
  const { navigate, setParams } = useAppNavigation();
  const { userName = '', customScreenName, ...params } = useAppRoute<Params>();
  const [myId, { name: myName }] = useValues([getUserId, authStoreChunk.props.getUser]);
  // A link contains a name, but no id. The id is only known for "My" and for the signed-in user's own name.
  const isMyName = [translate('user.my'), myName].includes(userName);
  // An id in the route wins. Otherwise a link with "My" gives myId, for example 42, while an
  // unknown name gives null and then 0. Zero stands for "no known user" in the rest of the
  // component.
  const userId = params.userId ?? (isMyName ? myId : null) ?? 0;
  const isOwner = userId === myId;
  // getSetsFn builds a selector for one user, so the selector has to be renewed when userId
  // changes.
  const [sets] = useValues([getSetsFn(userId)], [userId]);
  const actions = useActions({ fetchSets, ...navigationThunks });
  // For the id 0 it resolves to true without a request, because there is no user to ask for.
  const { load, isLoading, hasFailed } = useLoadStatus(async () => !userId || actions.fetchSets(userId));

  const screenName = customScreenName || (isOwner ? 'MyProfileSets' : 'ProfileSets');
  // The name is also written back to the route. On the next render, customScreenName then equals
  // screenName, so the effect settles instead of running again.
  useEffect(() => {
    void actions.setScreen(screenName);
    setParams({ customScreenName: screenName });
  }, [actions, screenName, setParams]);

  // oxlint-disable-next-line react/exhaustive-deps
  useOnFocus(() => load(), [load, userId]);

  function openSetEditor() {
    reportEvent(AnalyticsEvents.SET_NEW_CREATE_CLICK);
    navigate(Screen.createEditSet, { userId, edit: false });
  }

  // Passes ownership on as edit, which makes the set screen offer its edit button. The tracked
  // screen name is set before navigating.
  function openSet({ id }: ScoreSet) {
    void actions.setScreen(isOwner ? 'MyProfileSet' : 'ProfileSet');
    navigate(Screen.profileSheetmusic, { userId, setId: id, edit: isOwner });
  }

  // The order matters. Sets that are already in the store stay visible during a reload or after a
  // failed one, so returning to the screen doesn't replace the list with a loader. Only a finished
  // load without sets leads to the empty view, or to NoMatches if the user couldn't be determined.
  function renderSets() {
    if (sets.items.length > 0) return <UserSetsList sets={sets} userId={userId} isOwner={isOwner} onOpen={openSet} />;
    if (isLoading) return <ListLoaderComponent />;
    if (hasFailed) return <LoadingError onRetry={load} />;
    return userId ? <UserEmptySets userName={userName} /> : <NoMatches />;
  }

  return (
    <ScreenLayoutWrapperElement>
      <UserSetsHeaderContainer
        headerTitle={`${userName} ${translateLowercase('user.sets')}`}
        rightComponent={
          <NavigationIconButton
            source="plusAdd"
            accessibilityLabel={translate('sets.creating_new_set')}
            onPress={openSetEditor}
          />
        }
      />
      {renderSets()}
    </ScreenLayoutWrapperElement>
  );
}
