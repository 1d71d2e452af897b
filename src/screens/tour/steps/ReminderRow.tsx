/*
 * Draws a reminder setting as a row with two separate press targets: the checkbox with its label,
 * and the time. The row keeps no state, so the parent has to pass a new isOn or time after a
 * callback for anything to change.
 */
import { StyleSheet, View } from 'react-native';
import { AnimationCheckbox, AppText, brandColors, CommonTouchable } from '@/ui';
import { scaleSize } from '../parts/tourStyles';

interface Props {
  isOn: boolean;
  /**
   * Shown exactly as passed, so the caller formats it.
   */
  time: string;
  isRebrandingExp: boolean;
  onToggle: () => void;
  /**
   * Can be called while the reminder is off too, because the time stays pressable.
   */
  onPressTime: () => void;
}

/**
 * Only the design without rebranding dims the row when it is off; in the rebranded one the
 * checkbox alone shows the state.
 */
export const ReminderRow = ({ isOn, time, isRebrandingExp, onToggle, onPressTime }: Props) => (
  <View style={[styles.row, !isOn && !isRebrandingExp && styles.off]}>
    <CommonTouchable role="checkbox" aria-checked={isOn} onPress={onToggle} style={styles.choice}>
      <AnimationCheckbox checked={isOn} checkBoxStyle={isRebrandingExp && styles.brandBox} />
      <AppText
        font="f16w400vf"
        adaptiveSize
        localized="daily_reminders.tour.set_reminder_to"
        numberOfLines={2}
        style={styles.label}
      />
    </CommonTouchable>
    <CommonTouchable onPress={onPressTime} style={styles.time}>
      <AppText font="f17w450vf" adaptiveSize rawText={time} />
    </CommonTouchable>
  </View>
);

/**
 * The checkbox part takes all the width that the time leaves, which makes the label's whole area
 * pressable.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    marginVertical: scaleSize(16),
    paddingEnd: scaleSize(10),
    borderRadius: 16,
    backgroundColor: brandColors.backgroundInactive,
  },
  off: { opacity: 0.7 },
  choice: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: scaleSize(64),
    paddingHorizontal: scaleSize(16),
  },
  brandBox: { borderColor: brandColors.backgroundInverse, backgroundColor: brandColors.backgroundInverse },
  label: { flex: 1 },
  time: {
    paddingVertical: scaleSize(11),
    paddingHorizontal: scaleSize(14),
    borderRadius: 10,
    backgroundColor: brandColors.backgroundDefault,
  },
});
