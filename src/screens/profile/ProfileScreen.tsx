/*
 * Puts together the settings list, a "coming" message titled with the user's name, and the sign-in
 * block. The menu that leads to removing the account sits in the navigation header, which the
 * screen sets itself and updates when the user signs in or out.
 */
import { useLayoutEffect } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { actionSheetThunks } from '@/modules/actionSheet/actionSheetThunks';
import { authStoreChunk, getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { NoAuthBlock } from '@/modules/auth/NoAuthBlock';
import { NavHeader } from '@/modules/navigation/NavHeader';
import { useNavigation } from '@/modules/navigation/navigationHooks';
import { profileThunks } from '@/modules/profile/profileThunks';
import { ComingMessage } from '@/screens/coming/ComingScreen';
import { useActions, useValues } from '@/store';
import { globalStyles } from '@/ui';
import { ProfileSettingsList } from './ProfileSettingsList';

/** So far the ways into an account and out of it, and the daily reminder. */
export function ProfileScreen() {
  const navigation = useNavigation();
  const [isAuthorized, user] = useValues([getIsAuthorized, authStoreChunk.props.getUser]);
  const { showSettings, removeAccount } = useActions({
    showSettings: actionSheetThunks.showProfileSettingsActionSheet,
    removeAccount: profileThunks.remove,
  });

  // Setting options changes the navigator, so it can't happen during render. A layout effect does
  // it before the screen is painted, which avoids a flash of the previous header.
  useLayoutEffect(() => {
    // A guest gets no handler. For a user, the removal is handed to the menu as a callback, so
    // opening the menu doesn't start it.
    const onMorePress = isAuthorized ? () => void showSettings(() => void removeAccount()) : undefined;
    navigation.setOptions({ headerShown: true, header: () => <NavHeader tab onMorePress={onMorePress} /> });
  }, [navigation, isAuthorized, showSettings, removeAccount]);

  return (
    <View style={globalStyles.flex1}>
      <ScrollView contentContainerStyle={styles.page}>
        <ProfileSettingsList />
        <ComingMessage title={user.name ?? undefined} />
      </ScrollView>
      <NoAuthBlock />
    </View>
  );
}

const styles = StyleSheet.create({ page: { flexGrow: 1 } });
