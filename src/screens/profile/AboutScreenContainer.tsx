/*
 * Shows the app's name, its version with the build number, a translated notice and the version of
 * the score engine in one centred column. The versions are read from the device and the engine at
 * render time, so there is nothing to update here for a release.
 */
import { Image, ScrollView, StyleSheet, Text } from 'react-native';
import { device } from '@/core';
import { translate } from '@/locale';
import { useAppNavigation } from '@/modules/navigation/navigationHooks';
import { Screen } from '@/modules/navigation/screenNames';
import { useNavHeader } from '@/modules/navigation/useNavHeader';
import { rzn } from '@/modules/score/rzn';
import { colors, images, ScreenLayoutWrapperElement } from '@/ui';
import { ProfileTextElement } from './ProfileTextElement';

export default function AboutScreenContainer() {
  useNavHeader(translate('screens_titles.about_screen'));
  const { navigate } = useAppNavigation();
  // A long press on the notice opens the engineer menu; the other texts have no handler. Each
  // version text is one string with a line break in it.
  return (
    <ScreenLayoutWrapperElement>
      <ScrollView contentContainerStyle={styles.column}>
        <Image source={images.iconLogo} resizeMode="contain" style={styles.logo} />
        <Text style={styles.name}>{device.appName}</Text>
        <Text style={styles.text}>{`Made by Vellora\nversion ${device.appVersion} (${device.buildNumber})`}</Text>
        <ProfileTextElement text={translate('screen_about.notice')} onLongPress={() => navigate(Screen.engineerMenu)} />
        <Text style={styles.text}>{`Powered by Razona Engine\nversion ${rzn.sdk.version}`}</Text>
      </ScrollView>
    </ScreenLayoutWrapperElement>
  );
}

/**
 * flexGrow stretches the column to the height of the scroll view, so short content is centred and
 * taller content can still scroll.
 */
const styles = StyleSheet.create({
  column: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: 12, padding: 20 },
  logo: { width: 96, height: 96 },
  name: { color: colors.text900, fontSize: 20, fontWeight: 'bold' },
  text: { color: colors.gray800, fontSize: 14, lineHeight: 20, textAlign: 'center' },
});
