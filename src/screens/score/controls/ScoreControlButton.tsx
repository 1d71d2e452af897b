/*
 * Draws a round icon button whose colors show whether it's on and whether it can be used. A
 * disabled button loses its press handler and is dimmed, but stays in place so that the bar
 * doesn't shift.
 */
import type { Ref } from 'react';
import { StyleSheet, type View } from 'react-native';
import { AppIcon, colors, CommonTouchable, type IconName } from '@/ui';

interface Props {
  icon: IconName;
  /** Text for screen readers. */
  label: string;
  isEnabled: boolean;
  /** Whether a toggle button is on. Undefined for other buttons. */
  selected?: boolean;
  onPress: () => void;
  /**
   * Gives the parent the touchable itself, for example to anchor a popover to it.
   */
  ref?: Ref<View>;
}

/** Button in the playback bar. */
export const ScoreControlButton = ({ icon, label, isEnabled, selected, onPress, ref }: Props) => (
  <CommonTouchable
    ref={ref}
    accessibilityRole="button"
    accessibilityLabel={label}
    aria-pressed={selected}
    aria-disabled={!isEnabled}
    activeOpacity={0.8}
    hitSlop={6}
    onPress={isEnabled ? onPress : undefined}
    style={[styles.button, selected && styles.selected]}
  >
    <AppIcon
      icon={icon}
      rawTint={selected ? colors.scoreControlButtonEnabled : colors.white}
      style={[styles.icon, !isEnabled && styles.disabled]}
    />
  </CommonTouchable>
);

/**
 * With a `hitSlop` of 6, the 32 px circle has a touch area of 44 px. `flexShrink` lets it get
 * narrower in a tight bar.
 */
const styles = StyleSheet.create({
  button: {
    flexShrink: 1,
    alignItems: 'center',
    justifyContent: 'center',
    width: 32,
    height: 32,
    borderRadius: 16,
  },
  selected: { backgroundColor: colors.scoreControlButtonBackgroundFocused },
  icon: { width: 20, height: 20 },
  disabled: { opacity: 0.7 },
});
