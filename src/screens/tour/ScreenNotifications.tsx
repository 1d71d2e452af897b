/*
 * Shows a picture, two texts and two ways on: allowing notifications or dismissing the request.
 * The handler for allowing asks for the permission but doesn't leave the screen itself; that
 * happens when the subscription status in the store changes. Dismissing calls the same exit
 * function directly, without asking for the permission.
 */
import { useEffect } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import { platform, useDidUpdate } from '@/core';
import { getNotificationSubscribeStatus } from '@/legacy/notifications';
import { translate } from '@/locale';
import { requestAndManagePermission } from '@/modules/pushNotifications/reminderThunks';
import { leaveTourFromPermissionScreen } from '@/modules/tour/reminderStep';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { useActions, useValues } from '@/store';
import {
  BaseScreenTourView,
  brandColors,
  colors,
  images,
  OnboardingTitleComponent,
  PrimaryButton,
  useAppSafeArea,
} from '@/ui';
import { DismissLink } from './parts/DismissLink';
import { scaleSize } from './parts/tourStyles';

/**
 * Chosen once when the module loads, as a device doesn't turn into a tablet while the app runs.
 */
const picture = platform.isTablet ? images.pushNotificationIllustrationTablet : images.pushNotificationIllustration;

/** Asks for the notification permission after the first tour, unless the user was already asked in this session. */
export default function ScreenNotifications() {
  const [isGranted] = useValues([getNotificationSubscribeStatus]);
  const { requestPermission } = useActions({ requestPermission: requestAndManagePermission });
  const { bottom } = useAppSafeArea({ bottom: 20 });

  useEffect(() => reportEvent(AnalyticsEvents.TOUR_NOTIFICATIONS_VIEW), []);
  // Reacts to a change of the status and not to its value, so a refusal that changes it leaves the
  // tour too.
  useDidUpdate(leaveTourFromPermissionScreen, [isGranted]);

  function handleAllow() {
    // Reported before the permission is requested, so the tap is counted whatever the user
    // answers.
    reportEvent(AnalyticsEvents.TOUR_NOTIFICATIONS_ALLOW_CLICK);
    void requestPermission();
  }

  return (
    <BaseScreenTourView>
      <Image source={picture} resizeMode="cover" style={styles.picture} />
      <View style={[styles.texts, { paddingBottom: bottom }]}>
        <OnboardingTitleComponent
          title={translate('screen_notifications.title')}
          subTitle={translate('screen_notifications.description')}
        />
        <View style={styles.buttons}>
          <PrimaryButton
            size="large"
            text={translate('screen_notifications.allow')}
            onPress={handleAllow}
            style={styles.allow}
            textStyle={styles.allowText}
          />
          <DismissLink onPress={leaveTourFromPermissionScreen} style={styles.dismiss} />
        </View>
      </View>
    </BaseScreenTourView>
  );
}

/**
 * In `buttons`, the 64 makes up for the two side paddings of 32, so the content gets at most 486 -
 * 64 = 422.
 */
const styles = StyleSheet.create({
  picture: { flex: 1, width: '100%', backgroundColor: brandColors.additionalDefaultSubdued },
  texts: { width: '100%', alignItems: 'center', paddingTop: scaleSize(28), backgroundColor: colors.white },
  buttons: { width: '100%', maxWidth: 422 + 64, marginTop: scaleSize(12), paddingHorizontal: 32 },
  allowText: { fontSize: platform.isTablet ? 18 : 15 },
  allow: { height: 44, paddingLeft: 8, paddingRight: 8, borderRadius: 22, backgroundColor: colors.tourUpdateBg },
  dismiss: { color: colors.text900, textDecorationLine: 'underline' },
});
