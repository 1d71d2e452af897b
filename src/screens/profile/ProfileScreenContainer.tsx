import { useCallback, useLayoutEffect } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { appVersionText } from '@/core';
import { changeCurrentUserId } from '@/legacy/users';
import { actionSheetThunks } from '@/modules/actionSheet/actionSheetThunks';
import { getIsAuthorized, getUserId } from '@/modules/auth/authStoreChunk';
import { NoAuthBlock } from '@/modules/auth/NoAuthBlock';
import { NavHeader } from '@/modules/navigation/NavHeader';
import { useAppNavigation, useFocusEffect } from '@/modules/navigation/navigationHooks';
import { Screen } from '@/modules/navigation/screenNames';
import { profileThunks } from '@/modules/profile/profileThunks';
import { useActions, useValues } from '@/store';
import { globalStyles, layout } from '@/ui';
import { OwnProfileCard } from './OwnProfileCard';
import { ProfileSettingsList } from './ProfileSettingsList';
import { ProfileTextElement } from './ProfileTextElement';
import { ProfileFeedbackList } from './support/ProfileFeedbackList';

/** The Profile tab: the user's card, their settings and the support. */
export function ProfileScreenContainer() {
  const { navigate, setOptions } = useAppNavigation();
  const [isAuthorized, userId] = useValues([getIsAuthorized, getUserId]);
  const { showSettings, removeAccount, makeCurrent } = useActions({
    showSettings: actionSheetThunks.showProfileSettingsActionSheet,
    removeAccount: profileThunks.remove,
    makeCurrent: changeCurrentUserId,
  });

  useLayoutEffect(() => {
    const onMorePress = isAuthorized ? () => void showSettings(() => void removeAccount()) : undefined;
    setOptions({ headerShown: true, header: () => <NavHeader tab onMorePress={onMorePress} /> });
  }, [setOptions, isAuthorized, showSettings, removeAccount]);
  useFocusEffect(useCallback(() => void makeCurrent(userId ?? 0), [makeCurrent, userId]));

  return (
    <View style={globalStyles.flex1}>
      <ScrollView contentContainerStyle={styles.page}>
        {isAuthorized && !!userId && <OwnProfileCard key={userId} userId={userId} />}
        <View style={styles.lists}>
          <ProfileSettingsList testID="Profile settings" />
          <ProfileFeedbackList />
        </View>
        <ProfileTextElement text={`Vellora\u00a0${appVersionText}`} onLongPress={() => navigate(Screen.about)} />
      </ScrollView>
      <NoAuthBlock />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flexGrow: 1, paddingBottom: 40 },
  lists: { alignSelf: 'center', width: '95%', maxWidth: layout.maxTabletWidth, marginTop: 16 },
});
