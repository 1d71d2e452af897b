/*
 * Turns key-value rows into a list in which the key, the value or both can be copied. Values are
 * shown as stored; `formatForCopy` changes only what goes to the clipboard.
 */
import { StyleSheet, View } from 'react-native';
import type { DebugDetailRow } from '@/modules/debug/debugStoreChunk';
import { AppText, colors, copyText } from '@/ui';
import { DebugList } from './DebugList';
import { IconTouchable } from './IconTouchable';

interface Props {
  /**
   * Null or undefined gives an empty list.
   */
  rows?: DebugDetailRow[] | null;
  /** Converts a value before it is copied. */
  formatForCopy?: (value: string) => string;
}

/** Lists the fields of a log entry. Tapping a key or a value copies it. */
export function DetailRows({ rows, formatForCopy = (value) => value }: Props) {
  // A row without a value is shown and copied as empty text. For the key `event` and the value
  // `x`, the icon copies `event: x`.
  const renderRow = ({ item: { key, value = '' } }: { item: DebugDetailRow }) => (
    <View style={styles.row}>
      <AppText font="f13w500vf" rawText={key} onPress={() => copyText(key, 'Key copied')} style={styles.key} />
      <AppText
        font="f13w400vf"
        rawText={value}
        onPress={() => copyText(formatForCopy(value), 'Value copied')}
        style={styles.value}
      />
      <IconTouchable
        icon="copy"
        label="Copy"
        size={16}
        onPress={() => copyText(`${key}: ${formatForCopy(value)}`, 'Item copied')}
      />
    </View>
  );
  return <DebugList items={rows ?? []} renderRow={renderRow} />;
}

/**
 * Keys and values share the width 5 to 6, and `minWidth: 0` lets long texts wrap instead of
 * pushing the icon out.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'flex-start',
    gap: 12,
    paddingVertical: 8,
    paddingLeft: 16,
    paddingRight: 8,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: colors.gray200,
  },
  key: { flex: 5, minWidth: 0, paddingVertical: 6 },
  value: { flex: 6, minWidth: 0, paddingVertical: 6 },
});
