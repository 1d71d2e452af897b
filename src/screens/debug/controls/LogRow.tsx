/*
 * Draws one entry of a log list: a tappable area with time, optional status and text, then
 * separate copy and share buttons. The row has no state and hands each press to its caller.
 */
import { memo, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { AppText, colors, CommonTouchable } from '@/ui';
import { IconTouchable } from './IconTouchable';

interface Props {
  time: string;
  /** Shown below the time. */
  status?: ReactNode;
  text: string;
  onPress: () => void;
  onCopy: () => void;
  onShare: () => void;
}

/**
 * The memo skips a render only if the props are identical. New callbacks or a new `status` element
 * on each render of the caller defeat it.
 */
export const LogRow = memo(function LogRow({ time, status, text, onPress, onCopy, onShare }: Props) {
  return (
    <View style={styles.row}>
      <CommonTouchable onPress={onPress} style={styles.entry}>
        <View style={styles.time}>
          <AppText font="f11w400vf" brandColor="contentSecondary" rawText={time} />
          {status}
        </View>
        <AppText font="f15w400vf" rawText={text} style={styles.text} />
      </CommonTouchable>
      <IconTouchable icon="copy" label="Copy" onPress={onCopy} />
      <IconTouchable icon="shareIos" label="Share" onPress={onShare} />
    </View>
  );
});

/**
 * The fixed width of `time` makes the texts of all rows start at the same place.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingLeft: 16,
    paddingRight: 8,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: colors.gray200,
  },
  entry: { flex: 1, flexDirection: 'row', alignItems: 'center', minHeight: 56, paddingVertical: 8 },
  time: { width: 84 },
  text: { flex: 1, minWidth: 0 },
});
