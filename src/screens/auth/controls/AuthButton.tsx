/*
 * Renders the full-width button that submits a form. While loading, a spinner replaces the title,
 * and the aria-label keeps the button's name for screen readers.
 */
import { ActivityIndicator, StyleSheet, Text } from 'react-native';
import { platform } from '@/core';
import { CommonTouchable, styleConstants } from '@/ui';

interface Props {
  title: string;
  /**
   * Not called while the button is disabled or loading. A keyboard's submit key doesn't pass
   * through this button, so a form that submits that way has to do its own checks.
   */
  onPress: () => void;
  disabled?: boolean;
  isLoading?: boolean;
}

/** Submit button of a sign-in or sign-up form. */
export function AuthButton({ title, onPress, disabled, isLoading }: Props) {
  // Loading counts as disabled, so a second press can't submit again. With both props left out,
  // the button is enabled.
  const isDisabled = disabled || isLoading;
  return (
    <CommonTouchable
      accessibilityRole="button"
      aria-label={title}
      aria-busy={isLoading}
      disabled={isDisabled}
      activeOpacity={0.8}
      onPress={onPress}
      style={[styles.button, isDisabled && styles.disabled]}
    >
      {isLoading ? <ActivityIndicator size="small" color="white" /> : <Text style={styles.title}>{title}</Text>}
    </CommonTouchable>
  );
}

const styles = StyleSheet.create({
  button: {
    alignItems: 'center',
    justifyContent: 'center',
    width: '100%',
    height: 48,
    borderRadius: 4,
    marginVertical: 8,
    backgroundColor: styleConstants.COLOR_ACTIVE,
  },
  disabled: { backgroundColor: styleConstants.COLOR_DISABLE },
  title: {
    color: 'white',
    fontSize: 16,
    lineHeight: 20,
    fontWeight: platform.select({ android: 'normal', ios: '300' }),
  },
});
