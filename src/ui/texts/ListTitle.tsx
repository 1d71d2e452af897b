/*
 * Renders headings for lists in one font, scaled to the type of device. One is a plain text, the
 * other a row with a chevron that can be pressed as a whole.
 */
import { memo } from 'react';
import { type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native';
import { CommonTouchable } from '../buttons/CommonTouchable';
import { AssetIcon } from '../registries/AssetIcon';
import { AppText } from './AppText';

interface ListTitleProps {
  text: string;
  style?: StyleProp<TextStyle>;
  /**
   * Adds a start margin of 16, which wins over a `marginStart` in `style` because it comes later.
   */
  applyStartMargin?: boolean;
}

export const ListTitle = memo(function ListTitle({ text, style, applyStartMargin }: ListTitleProps) {
  return (
    <AppText
      role="heading"
      font="f20w500vf"
      adaptiveSize
      rawText={text}
      style={[style, applyStartMargin && styles.startMargin]}
    />
  );
});

interface ListTitleWithMoreProps {
  text: string;
  /**
   * Goes to the pressable row, not to the text as in `ListTitle`.
   */
  style?: StyleProp<ViewStyle>;
  onMorePress?: () => void;
}

export const ListTitleWithMore = memo(function ListTitleWithMore({ text, style, onMorePress }: ListTitleWithMoreProps) {
  return (
    <View role="heading">
      <CommonTouchable style={[styles.row, style]} onPress={onMorePress}>
        <AppText font="f20w500vf" adaptiveSize rawText={text} style={styles.rowText} />
        <AssetIcon type="ic_chevron_right" />
      </CommonTouchable>
    </View>
  );
});

/**
 * `flexShrink` lets a long text give way, so that the chevron stays inside the row.
 */
const styles = StyleSheet.create({
  startMargin: { marginStart: 16 },
  row: { flexDirection: 'row', alignItems: 'center', width: '100%' },
  rowText: { flexShrink: 1 },
});
