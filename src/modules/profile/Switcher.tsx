/*
 * Draws an on/off switch that holds no state: a press only reports the opposite of `value`, and
 * the thumb moves once the parent passes the new value back.
 */
import { StyleSheet, View } from 'react-native';
import { brandColors, CommonTouchable } from '@/ui';

interface Props {
  'aria-label': string;
  value: boolean;
  onValueChange: (value: boolean) => void;
}

export const Switcher = ({ value, onValueChange, 'aria-label': label }: Props) => (
  <CommonTouchable
    role="switch"
    aria-label={label}
    aria-checked={value}
    hitSlop={10}
    onPress={() => onValueChange(!value)}
    style={[styles.track, value && styles.activeTrack]}
  >
    <View style={styles.thumb} />
  </CommonTouchable>
);

/**
 * `alignItems` places the thumb horizontally here, so switching on moves it by 48 − 2 × 2 − 20 =
 * 24.
 */
const styles = StyleSheet.create({
  track: {
    justifyContent: 'center',
    alignItems: 'flex-start',
    width: 48,
    height: 24,
    paddingHorizontal: 2,
    borderRadius: 24,
    backgroundColor: brandColors.backgroundDisabled,
  },
  activeTrack: { alignItems: 'flex-end', backgroundColor: brandColors.colorBackgroundInverse },
  thumb: { width: 20, height: 20, borderRadius: 10, elevation: 2, backgroundColor: brandColors.contentOnColor },
});
