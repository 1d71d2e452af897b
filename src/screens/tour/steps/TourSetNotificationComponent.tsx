/*
 * Renders the tour step with the recommended daily minutes and the reminder. The switch and the
 * time are local state, which starts from the reminder time saved in the profile, if there is one.
 * The time picker reports back through `changeTime`, which also records whether the user chose
 * another time. The continue button then ends the tour through `endTourWithReminder`, with the
 * time and that flag, or through `endTourWithoutReminder`.
 */
import { useEffect, useState } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import { GeneralModule } from '@platform';
import { platform, formatTimeOfDay } from '@/core';
import { showDateTimePickerModal } from '@/legacy/dateTimePickerModal';
import { translate } from '@/locale';
import { profileStoreChunk } from '@/modules/profile/profileStoreChunk';
import { endTourWithoutReminder, endTourWithReminder, getRecommendedMinutes } from '@/modules/tour/reminderStep';
import { onCloseTourThunk } from '@/modules/tour/tourThunks';
import { getStoreValue, useActions, useValues } from '@/store';
import { AppText, colors, images, replacerText } from '@/ui';
import { TourBottomComponent } from '../parts/TourBottomComponent';
import { scaleSize, tourStyles } from '../parts/tourStyles';
import { TourTitle } from '../parts/TourTitle';
import { ReminderRow } from './ReminderRow';
import { StepSheet } from './StepSheet';

/** Recommends how long to play each day, and offers a reminder. */
export function TourSetNotificationComponent({ isRebrandingExp }: { isRebrandingExp: boolean }) {
  // Can be missing or zero, in which case `PracticePicture` leaves out its badge.
  const [minutes] = useValues([getRecommendedMinutes]);
  const { closeTour, showPicker } = useActions({ closeTour: onCloseTourThunk, showPicker: showDateTimePickerModal });
  // When users update their preferences, they may already have a reminder. Start with its time, so that they keep it.
  const [savedTime] = useState(() => getStoreValue(profileStoreChunk.props.getDailyReminderTime));
  // On Android the reminder starts switched on. On iOS it does so only if a time was saved, so a
  // new user there has to switch it on.
  const [isReminderOn, setIsReminderOn] = useState(platform.isAndroid || !!savedTime);
  // Without a saved time, the current time is offered. The time and its flag share one state, so
  // that they change together.
  const [{ time, timeWasChanged }, setReminder] = useState(() => ({
    time: savedTime ? new Date(savedTime) : new Date(),
    timeWasChanged: false,
  }));

  useEffect(() => {
    // An iOS app that runs on a Mac skips this step: the tour closes as soon as the step has
    // mounted. The platform is checked first, so the native module is read on iOS only.
    if (platform.isIos && GeneralModule.isiOSAppOnMac) closeTour();
  }, [closeTour]);

  // Compares the times as they are displayed, so confirming the picker without a visible change
  // leaves the flag false. Once set, the flag stays true: going from 18:00 to 19:00 and back to
  // 18:00 still counts as a change.
  function changeTime(newTime: Date) {
    if (formatTimeOfDay(newTime) !== formatTimeOfDay(time)) setReminder({ time: newTime, timeWasChanged: true });
  }

  // The new design shows this as the subtitle, the classic one as a text below the picture.
  const advice = replacerText({
    text: translate('daily_reminders.tour.we_recommend_you_to_play'),
    customNumber: minutes,
  });

  return (
    <StepSheet delay={300} exitDuration={600}>
      <TourTitle
        title={translate('daily_reminders.tour.almost_there')}
        subTitle={isRebrandingExp && advice}
        isRebrandingExp={isRebrandingExp}
      />
      <View style={tourStyles.column}>
        {!isRebrandingExp && (
          <>
            <PracticePicture minutes={minutes} />
            <AppText rawText={advice} style={tourStyles.text} />
          </>
        )}
        <ReminderRow
          isOn={isReminderOn}
          time={formatTimeOfDay(time)}
          isRebrandingExp={isRebrandingExp}
          onToggle={() => setIsReminderOn(!isReminderOn)}
          onPressTime={() => (isReminderOn ? showPicker(time, changeTime) : setIsReminderOn(true))}
        />
        {platform.isIos && (
          <AppText
            font="f14w400vf"
            brandColor="contentSecondary"
            textAlign="center"
            aria-hidden={!isReminderOn}
            style={!isReminderOn && styles.hidden}
          >
            {replacerText({ text: translate('daily_reminders.tour.ios_hint') })}
          </AppText>
        )}
      </View>
      <TourBottomComponent
        testID="Tour install notification continue"
        text={translate('marketing.continue')}
        isNewDesign={isRebrandingExp}
        onPress={() => (isReminderOn ? void endTourWithReminder(time, timeWasChanged) : endTourWithoutReminder())}
      />
    </StepSheet>
  );
}

/**
 * The picture fills the box behind the badge, which sits at the bottom. The `!!` matters for zero:
 * a bare 0 would be rendered as a child of the view, and React Native doesn't allow text outside a
 * text component.
 */
const PracticePicture = ({ minutes }: { minutes?: number }) => (
  <View style={styles.pictureBox}>
    <Image source={images.setNotificationToPlayImage} resizeMode="contain" style={StyleSheet.absoluteFill} />
    {!!minutes && (
      <View style={styles.badge}>
        <AppText font="f15w500vf" adaptiveSize oldColor="white" rawText={`${minutes}m`} />
        <Image source={images.timerIcon} tintColor={colors.white} style={styles.timer} />
      </View>
    )}
  </View>
);

/**
 * `hidden` changes only the opacity, so the iOS hint keeps its space and the rows don't jump when
 * the reminder is switched.
 */
const styles = StyleSheet.create({
  pictureBox: {
    alignItems: 'center',
    justifyContent: 'flex-end',
    height: scaleSize(190),
    marginVertical: scaleSize(8),
  },
  badge: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: scaleSize(6),
    paddingVertical: scaleSize(8),
    paddingHorizontal: scaleSize(14),
    borderRadius: scaleSize(20),
    backgroundColor: colors.text900,
  },
  timer: { width: scaleSize(16), height: scaleSize(16) },
  hidden: { opacity: 0 },
});
