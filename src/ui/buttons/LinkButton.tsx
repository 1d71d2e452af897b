/*
 * Renders a text link inside a `TouchableElement`, so it gives no haptic feedback. Color and
 * alignment come from props and are applied after the size styles.
 */
import { StyleSheet, Text } from 'react-native';
import { deviceConstants, platform } from '@/core';
import { styleConstants } from '../tokens/styleConstants';
import { TouchableElement } from './TouchableElement';

interface Props {
  text?: string;
  onPress?: () => void;
  size?: 'normal' | 'small';
  align?: 'left' | 'center' | 'right';
  color?: string;
  underline?: boolean;
  uppercase?: boolean;
  testID?: string;
}

export function LinkButton({
  text,
  onPress,
  size = 'normal',
  align = 'center',
  color = styleConstants.COLOR_LINK,
  underline,
  uppercase,
  testID,
}: Props) {
  // `hitSlop` extends the pressable area by 8 on each side, since a line of text is a small
  // target.
  return (
    <TouchableElement testID={testID} onPress={onPress} hitSlop={8}>
      <Text style={[styles.text, styles[size], { color, textAlign: align }, underline && styles.underline]}>
        {uppercase ? deviceConstants.uppercaseAndroidText(text) : text}
      </Text>
    </TouchableElement>
  );
}

/**
 * `normal` and `small` are looked up by the `size` prop, so their names must match its values. On
 * iOS, the full width gives `align` room to move the text.
 */
const styles = StyleSheet.create({
  text: platform.select({ android: { fontWeight: 'normal' }, ios: { fontWeight: '500', width: '100%' } }),
  normal: { fontSize: 16, lineHeight: 21 },
  small: { fontSize: 14, lineHeight: 19 },
  underline: { textDecorationLine: 'underline' },
});
