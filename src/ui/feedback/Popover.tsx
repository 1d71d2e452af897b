import type { ComponentProps } from 'react';
import { Modal } from 'react-native';
import LibraryPopover, { PopoverMode } from 'react-native-popover-view';
import { Backdrop } from '../sheets/Backdrop';

interface Props extends Omit<ComponentProps<typeof LibraryPopover>, 'mode' | 'backgroundStyle'> {
  /** What a screen reader calls it. */
  label?: string;
}

/**
 * A box that points at something, over a screen that stays as bright as it was. The library's own modal never opens
 * again after one was unmounted while it showed, and its backdrop has no name.
 */
export function Popover({ label, ...props }: Props) {
  const { isVisible, onRequestClose } = props;
  if (!isVisible) return null;
  return (
    <Modal transparent aria-label={label} onRequestClose={onRequestClose}>
      {onRequestClose && <Backdrop onPress={onRequestClose} />}
      <LibraryPopover {...props} mode={PopoverMode.TOOLTIP} />
    </Modal>
  );
}
