import { useCallback, useEffect } from 'react';
import { getSetsFn, type ScoreSet } from '@/legacy/users';
import { translate, translateNoun } from '@/locale';
import { getUserId } from '@/modules/auth/authStoreChunk';
import { useAppNavigation, useAppRoute, useFocusEffect } from '@/modules/navigation/navigationHooks';
import { navigationThunks } from '@/modules/navigation/navigationThunks';
import { Screen } from '@/modules/navigation/screenNames';
import { fetchSetWithScores } from '@/modules/sets/openSetThunks';
import { fetchSets } from '@/modules/sets/setsThunks';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { useActions, useValues } from '@/store';
import { NavigationIconButton, ScreenLayoutWrapperElement } from '@/ui';
import { UserEmptySets } from './UserEmptySets';
import { UserSetsHeaderContainer } from './UserSetsHeaderContainer';
import { UserSetsList } from './UserSetsList';

interface Params {
  userId: number;
  userName: string;
  customScreenName: string;
}

const actions = { fetchSets, fetchSetWithScores, setScreen: navigationThunks.setScreen };

/** The sets of one user. */
export function UserSetsScreenContainer() {
  const { navigate, setParams } = useAppNavigation();
  const { userName = '', customScreenName, ...params } = useAppRoute<Params>();
  const [myId] = useValues([getUserId]);
  // A link tells only a name, and the only one that names somebody for sure is "My".
  const userId = params.userId ?? (userName === translate('user.my') ? myId : null) ?? 0;
  const isOwner = userId === myId;
  const [{ items }] = useValues([getSetsFn(userId)], [userId]);
  const { fetchSets, fetchSetWithScores, setScreen } = useActions(actions);

  const screenName = customScreenName || (isOwner ? 'MyProfileSets' : 'ProfileSets');
  useEffect(() => {
    void setScreen(screenName);
    setParams({ customScreenName: screenName });
  }, [screenName, setParams, setScreen]);

  useFocusEffect(useCallback(() => void (userId && fetchSets(userId)), [fetchSets, userId]));

  function create() {
    reportEvent(AnalyticsEvents.SET_NEW_CREATE_CLICK);
    navigate(Screen.createEditSet, { userId, edit: false });
  }

  function open({ id }: ScoreSet) {
    void fetchSetWithScores(id, userId);
    void setScreen(isOwner ? 'MyProfileSet' : 'ProfileSet');
    navigate(Screen.profileSheetmusic, { userId, setId: id, edit: isOwner });
  }

  return (
    <ScreenLayoutWrapperElement>
      <UserSetsHeaderContainer
        headerTitle={`${userName} ${translateNoun('user.sets')}`}
        rightComponent={
          <NavigationIconButton
            source="plusAdd"
            accessibilityLabel={translate('sets.creating_new_set')}
            onPress={create}
          />
        }
      />
      {items.length ? (
        <UserSetsList sets={items} userId={userId} isOwner={isOwner} onOpen={open} />
      ) : (
        <UserEmptySets userName={userName} />
      )}
    </ScreenLayoutWrapperElement>
  );
}
