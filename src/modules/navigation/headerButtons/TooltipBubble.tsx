/*
 * Draws the bubble that `TooltipWrapper` loads on a long press. It keeps no visibility state: it's
 * open while mounted, and `onClose` has the wrapper unmount it.
 */
import type { RefObject } from 'react';
import { StyleSheet, Text, type View } from 'react-native';
import { useTimeout } from '@/core';
import { colors, Popover } from '@/ui';

interface Props {
  anchor: RefObject<View | null>;
  /**
   * Already translated. It's both the visible text and the popover's label.
   */
  text: string;
  onClose: () => void;
}

const tooltipDuration = 1000;

/** Shows a tooltip that points at its anchor, and closes it after a second. */
export function TooltipBubble({ anchor, text, onClose }: Props) {
  useTimeout(onClose, tooltipDuration);
  return (
    <Popover from={anchor} isVisible onRequestClose={onClose} label={text} popoverStyle={styles.box}>
      <Text style={styles.text}>{text}</Text>
    </Popover>
  );
}

const styles = StyleSheet.create({
  box: { paddingVertical: 12, paddingHorizontal: 16, backgroundColor: '#616161' },
  text: { color: colors.white, fontSize: 14 },
});
