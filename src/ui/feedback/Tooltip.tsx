import { memo } from 'react';
import { StyleSheet } from 'react-native';
import type { PopoverPlacement } from 'react-native-popover-view';
import { useDidUpdate } from '@/core';
import { colors } from '../tokens/colors';
import { Popover, type PopoverAnchor } from './Popover';
import { TooltipContent, type TooltipContentProps } from './TooltipContent';

interface Props extends Omit<TooltipContentProps, 'customContainerStyle'> {
  visible: boolean;
  /** What the tooltip points at: a place in screen coordinates, or something drawn. */
  anchor?: PopoverAnchor;
  /** The popover finds a side itself without it. */
  placement?: PopoverPlacement;
  /** A tap outside, or the back key. Without it the back key does the same as the close mark. */
  onRequestClose?: () => void;
  /** The tooltip has gone. */
  onCloseComplete?: () => void;
}

export const Tooltip = memo(function Tooltip({
  visible,
  anchor,
  placement,
  onRequestClose,
  onCloseComplete,
  ...content
}: Props) {
  useDidUpdate(() => {
    if (!visible) onCloseComplete?.();
  }, [visible]);

  return (
    <Popover
      waits
      isVisible={visible}
      label={content.title}
      from={anchor}
      placement={placement}
      offset={4}
      animationConfig={{ duration: 0 }}
      popoverStyle={styles.box}
      onRequestClose={onRequestClose}
      onBack={content.onClose}
    >
      <TooltipContent {...content} />
    </Popover>
  );
});

const styles = StyleSheet.create({
  box: { backgroundColor: colors.text900, borderRadius: 8 },
});
