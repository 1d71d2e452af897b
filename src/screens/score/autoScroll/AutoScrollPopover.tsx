import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { colors, Popover, type PopoverPlacement, Rect } from '@/ui';

export interface Anchor {
  /** Position in px that the popover points to. The default is the top left corner of the screen. */
  positionX?: number;
  positionY?: number;
}

interface Props extends Anchor {
  isVisible: boolean;
  placement: PopoverPlacement;
  onRequestClose: () => void;
  children: ReactNode;
}

export const AutoScrollPopover = ({ positionX = 0, positionY = 0, ...props }: Props) => (
  <Popover
    shouldWait
    {...props}
    from={new Rect(positionX, positionY, 0, 0)}
    label="Auto-scroll"
    popoverStyle={styles.card}
  />
);

const styles = StyleSheet.create({
  card: {
    borderRadius: 10,
    backgroundColor: colors.white,
    boxShadow: '0 5px 8px rgba(0, 0, 0, 0.3)',
  },
});
