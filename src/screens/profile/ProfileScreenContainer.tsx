/*
 * Builds the Profile tab for guests and users alike. The sign-in state decides whether the card
 * and the header menu exist, while the settings and support lists are there for both. Account
 * removal starts in the header menu, calls back into this component and covers the screen with a
 * loader until it ends.
 */
import { useCallback, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { appVersionText } from '@/core';
import { changeCurrentUserId } from '@/legacy/users';
import { actionSheetThunks } from '@/modules/actionSheet/actionSheetThunks';
import { getIsAuthorized, getUserId } from '@/modules/auth/authStoreChunk';
import { NoAuthBlock } from '@/modules/auth/NoAuthBlock';
import { useAppNavigation, useOnFocus } from '@/modules/navigation/navigationHooks';
import { Screen } from '@/modules/navigation/screenNames';
import { useCustomNavHeader } from '@/modules/navigation/useNavHeader';
import { profileThunks } from '@/modules/profile/profileThunks';
import { useActions, useValues } from '@/store';
import { globalStyles, layout, Loader } from '@/ui';
import { OwnProfileCard } from './OwnProfileCard';
import { ProfileSettingsList } from './ProfileSettingsList';
import { ProfileTextElement } from './ProfileTextElement';
import { ProfileFeedbackList } from './support/ProfileFeedbackList';

/** The Profile tab, with the user's card, the settings, and links to customer support. */
export default function ProfileScreenContainer() {
  const { navigate } = useAppNavigation();
  const [isAuthorized, userId] = useValues([getIsAuthorized, getUserId]);
  const { showSettings, removeAccount, setCurrentUserId } = useActions({
    showSettings: actionSheetThunks.showProfileSettingsActionSheet,
    removeAccount: profileThunks.remove,
    setCurrentUserId: changeCurrentUserId,
  });

  const [isRemoving, setIsRemoving] = useState(false);
  // finally hides the loader after a failure as well, or the screen would stay covered. The
  // callback is memoized because showMorePopup depends on it and would otherwise change on every
  // render.
  const handleRemoveAccount = useCallback(() => {
    setIsRemoving(true);
    void removeAccount().finally(() => setIsRemoving(false));
  }, [removeAccount]);
  const showMorePopup = useCallback(() => void showSettings(handleRemoveAccount), [showSettings, handleRemoveAccount]);
  useCustomNavHeader({ tab: true, showMorePopup: isAuthorized ? showMorePopup : undefined });
  // Makes the signed-in user the current one again on return to this tab. Without a user id, 0 is
  // set instead.
  useOnFocus(() => void setCurrentUserId(userId ?? 0), [setCurrentUserId, userId]);

  // The key remounts the card when the account changes, so the loading state of one user isn't
  // carried over to the next. The no-break space keeps the app name and the version on one line.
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
      {isRemoving && <Loader />}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flexGrow: 1, paddingBottom: 40 },
  lists: { alignSelf: 'center', width: '95%', maxWidth: layout.maxTabletWidth, marginTop: 16 },
});
