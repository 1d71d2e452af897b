import { memo } from 'react';
import { StyleSheet } from 'react-native';
import type { PopoverPlacement } from 'react-native-popover-view';
import { useDidUpdate } from '@/core';
import { colors } from '../tokens/colors';
import { Popover, type PopoverAnchor } from './Popover';
import { TooltipContent, type TooltipContentProps } from './TooltipContent';

interface Props extends Omit<TooltipContentProps, 'customContainerStyle'> {
  visible: boolean;
  anchor?: PopoverAnchor;
  /** Side of the anchor on which the tooltip appears. By default, the popover chooses one. */
  placement?: PopoverPlacement;
  /** Called for a tap outside or the back button. Without it, the back button calls `onClose`. */
  onRequestClose?: () => void;
  /** Called after `visible` has changed to false. */
  onCloseComplete?: () => void;
}

export const Tooltip = memo(function Tooltip({
  visible,
  anchor,
  placement,
  onRequestClose,
  onCloseComplete,
  ...contentProps
}: Props) {
  useDidUpdate(() => {
    if (!visible) onCloseComplete?.();
  }, [visible]);

  return (
    <Popover
      shouldWait
      isVisible={visible}
      label={contentProps.title}
      from={anchor}
      placement={placement}
      offset={4}
      animationConfig={{ duration: 0 }}
      popoverStyle={styles.box}
      onRequestClose={onRequestClose}
      onBack={contentProps.onClose}
    >
      <TooltipContent {...contentProps} />
    </Popover>
  );
});

const styles = StyleSheet.create({
  box: { backgroundColor: colors.text900, borderRadius: 8 },
});
