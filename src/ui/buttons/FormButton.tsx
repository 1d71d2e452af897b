/*
 * Renders a submit-style button of fixed height that shows either its label or a spinner.
 * `disabled` and `isLoading` are merged into one flag, which both disables the touchable and
 * removes its press handler. The two still look different: only `disabled` swaps the background
 * and label colors, while a loading button keeps its blue.
 */
import { memo } from 'react';
import { ActivityIndicator, type StyleProp, StyleSheet, Text, type TextStyle, type ViewStyle } from 'react-native';
import { layout } from '../layout/layout';
import { styleConstants } from '../tokens/styleConstants';
import { CommonTouchable } from './CommonTouchable';

interface Props {
  label?: string;
  onPress?: () => void;
  disabled?: boolean;
  isLoading?: boolean;
  style?: StyleProp<ViewStyle>;
  labelStyle?: StyleProp<TextStyle>;
  testID?: string;
}

/**
 * Stands in for a missing `onPress`. With `undefined`, `CommonTouchable` would dim an enabled
 * button to half opacity. A press then triggers the haptic feedback and nothing else.
 */
const doNothing = () => {};

/** The button below a form. While disabled or loading, it has no `onPress`, so `CommonTouchable` dims it. */
export const FormButton = memo(function FormButton({
  label = '',
  onPress = doNothing,
  disabled = false,
  isLoading = false,
  style,
  labelStyle,
  testID = 'button',
}: Props) {
  // The label style puts the disabled color last, so it beats `labelStyle`. The container does the
  // reverse: a background in `style` also replaces the disabled one.
  const isBlocked = disabled || isLoading;
  return (
    <CommonTouchable
      testID={testID}
      accessibilityRole="button"
      accessibilityLabel={label}
      aria-busy={isLoading}
      disabled={isBlocked}
      onPress={isBlocked ? undefined : onPress}
      style={[styles.button, disabled && styles.disabled, style]}
    >
      {isLoading ? (
        <ActivityIndicator size="small" color={styleConstants.COLOR_WHITE} />
      ) : (
        <Text numberOfLines={1} style={[styles.label, labelStyle, disabled && styles.disabledLabel]}>
          {label}
        </Text>
      )}
    </CommonTouchable>
  );
});

const styles = StyleSheet.create({
  button: {
    alignSelf: 'center',
    alignItems: 'center',
    justifyContent: 'center',
    width: '100%',
    maxWidth: layout.maxTabletWidth,
    height: 48,
    borderRadius: layout.buttonRadius,
    backgroundColor: styleConstants.COLOR_LINK,
  },
  disabled: { backgroundColor: styleConstants.COLOR_DISABLED_BUTTON },
  // White would be unreadable on the pale background, especially as the whole button is dimmed.
  disabledLabel: { color: styleConstants.COLOR_DEEP_BLUE },
  label: {
    width: '90%',
    textAlign: 'center',
    color: styleConstants.COLOR_WHITE,
    fontSize: 16,
    lineHeight: 24,
    fontWeight: '500',
  },
});
