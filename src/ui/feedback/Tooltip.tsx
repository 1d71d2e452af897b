import { memo, type RefObject, useMemo } from 'react';
import { StyleSheet, type View } from 'react-native';
import type { PopoverPlacement, Rect } from 'react-native-popover-view';
import { useDidUpdate } from '@/core';
import { colors } from '../tokens/colors';
import { Popover } from './Popover';
import { TooltipContent, type TooltipContentProps } from './TooltipContent';

interface Props extends Omit<TooltipContentProps, 'customContainerStyle'> {
  visible: boolean;
  /** What the tooltip points at: a place in screen coordinates, or something drawn. */
  anchor?: Rect | RefObject<View | null>;
  /** The popover finds a side itself without it. */
  placement?: PopoverPlacement;
  /** A tap outside, or the back key. */
  onRequestClose?: () => void;
  /** The tooltip has gone. */
  onCloseComplete?: () => void;
}

/** The popover goes on measuring for a while when its anchor has left the screen, and fails without one. */
function useLastingAnchor(anchor: Props['anchor']) {
  return useMemo(() => {
    if (!anchor || !('current' in anchor)) return anchor;
    let last: View | null = null;
    const lasting = {
      get current() {
        return (last = anchor.current ?? last);
      },
    };
    return lasting as RefObject<View>;
  }, [anchor]);
}

export const Tooltip = memo(function Tooltip({
  visible,
  anchor,
  placement,
  onRequestClose,
  onCloseComplete,
  ...content
}: Props) {
  const from = useLastingAnchor(anchor);
  useDidUpdate(() => {
    if (!visible) onCloseComplete?.();
  }, [visible]);

  return (
    <Popover
      isVisible={visible}
      label={content.title}
      from={from}
      placement={placement}
      offset={4}
      animationConfig={{ duration: 0 }}
      popoverStyle={styles.box}
      onRequestClose={onRequestClose}
    >
      <TooltipContent {...content} />
    </Popover>
  );
});

const styles = StyleSheet.create({
  box: { backgroundColor: colors.text900, borderRadius: 8 },
});
