/*
 * Renders a pressable row with a radio mark and an optional title. It keeps no state: a press just
 * calls `onPress`, and the mark changes once the parent passes a new `selected`.
 */
import { memo } from 'react';
import { StyleSheet, Text, type StyleProp, type ViewStyle } from 'react-native';
import { CommonTouchable } from '../buttons/CommonTouchable';
import { colors } from '../tokens/colors';
import { RadioButtonCheckmark } from './RadioButtonCheckmark';

interface Props {
  selected?: boolean;
  /** Whether to look disabled. The row can still be pressed. */
  disabled?: boolean;
  /**
   * An empty title renders no text, just the mark.
   */
  title?: string;
  onPress?: () => void;
  /**
   * Applied after the row's own style, so it can override the padding.
   */
  customStyleContainer?: StyleProp<ViewStyle>;
  isNewDesign?: boolean;
}

export const RadioButton = memo(function RadioButton(props: Props) {
  const { selected, disabled, title, onPress, customStyleContainer, isNewDesign = false } = props;
  return (
    <CommonTouchable
      role="radio"
      aria-checked={!!selected}
      onPress={onPress}
      style={[styles.row, customStyleContainer]}
    >
      <RadioButtonCheckmark selected={selected} disabled={disabled} isNewDesign={isNewDesign} />
      {!!title && <Text style={styles.title}>{title}</Text>}
    </CommonTouchable>
  );
});

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: 20, paddingVertical: 12 },
  title: { flex: 1, marginStart: 8, color: colors.text900, fontSize: 16, lineHeight: 20 },
});
