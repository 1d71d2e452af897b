import { type ComponentProps, type RefObject, useEffect, useMemo, useState } from 'react';
import { Modal, type View } from 'react-native';
import LibraryPopover, { PopoverMode, type Rect } from 'react-native-popover-view';
import { runAfterModalsClose } from '@platform';
import { Backdrop } from '../sheets/Backdrop';

/** What a popover points at: a position on the screen or a rendered view. */
export type PopoverAnchor = Rect | RefObject<View | null>;

interface Props extends Omit<ComponentProps<typeof LibraryPopover>, 'from' | 'mode' | 'backgroundStyle'> {
  from?: PopoverAnchor;
  /** Accessible name of the popover. */
  label?: string;
  /** Called for the back button if there is no `onRequestClose`. A tap outside then does nothing. */
  onBack?: () => void;
  /** Whether to wait until no modal or dialog is open. Use this if the popover opens by itself. */
  shouldWait?: boolean;
}

function useIsShown(isVisible: boolean, shouldWait: boolean) {
  const [areModalsClosed, setAreModalsClosed] = useState(false);
  useEffect(() => {
    if (!isVisible || !shouldWait) return undefined;
    const stopWaiting = runAfterModalsClose(() => setAreModalsClosed(true));
    return () => {
      stopWaiting();
      setAreModalsClosed(false);
    };
  }, [isVisible, shouldWait]);
  return isVisible && (areModalsClosed || !shouldWait);
}

/**
 * Returns an anchor that keeps its view even after the view has unmounted. The library still measures the view then,
 * and fails if it's null.
 */
function usePersistentAnchor(anchor?: PopoverAnchor) {
  return useMemo(() => {
    if (!anchor || !('current' in anchor)) return anchor;
    let lastView: View | null = null;
    const persistentAnchor = {
      get current() {
        return (lastView = anchor.current ?? lastView);
      },
    };
    return persistentAnchor as RefObject<View>;
  }, [anchor]);
}

/**
 * A box that points at its anchor and doesn't dim the screen. Doesn't use the library's modal, which never opens again
 * if it was unmounted while open, and whose backdrop has no accessible name.
 */
export function Popover({ label, from, onBack, shouldWait = false, ...props }: Props) {
  const anchor = usePersistentAnchor(from);
  const { isVisible = false, onRequestClose } = props;
  const isShown = useIsShown(isVisible, shouldWait);
  if (!isShown) return null;
  return (
    <Modal transparent aria-label={label} onRequestClose={onRequestClose ?? onBack} hasCloseButton={!onRequestClose}>
      {onRequestClose && <Backdrop onPress={onRequestClose} />}
      <LibraryPopover {...props} from={anchor} mode={PopoverMode.TOOLTIP} />
    </Modal>
  );
}
