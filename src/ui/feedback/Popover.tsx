import { type ComponentProps, type RefObject, useEffect, useMemo, useState } from 'react';
import { Modal, type View } from 'react-native';
import LibraryPopover, { PopoverMode, type Rect } from 'react-native-popover-view';
import { whenNoModalIsOpen } from '@platform';
import { Backdrop } from '../sheets/Backdrop';

/** A place in screen coordinates, or something drawn. */
export type PopoverAnchor = Rect | RefObject<View | null>;

interface Props extends Omit<ComponentProps<typeof LibraryPopover>, 'from' | 'mode' | 'backgroundStyle'> {
  from?: PopoverAnchor;
  /** What a screen reader calls it. */
  label?: string;
  /** For the back key, where a tap outside does nothing. */
  onBack?: () => void;
  /** It comes by itself, not at a press: until the user has closed what is open, it waits. */
  waits?: boolean;
}

function useTurn(isWanted: boolean, waits: boolean) {
  const [isFree, setIsFree] = useState(false);
  useEffect(() => {
    if (!isWanted || !waits) return undefined;
    const stopWaiting = whenNoModalIsOpen(() => setIsFree(true));
    return () => {
      stopWaiting();
      setIsFree(false);
    };
  }, [isWanted, waits]);
  return isWanted && (isFree || !waits);
}

/** The library goes on measuring for a while when the anchor has left the screen, and fails without one. */
function useLastingAnchor(anchor?: PopoverAnchor) {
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

/**
 * A box that points at something, over a screen that stays as bright as it was. The library's own modal never opens
 * again after one was unmounted while it showed, and its backdrop has no name.
 */
export function Popover({ label, from, onBack, waits = false, ...props }: Props) {
  const anchor = useLastingAnchor(from);
  const { isVisible = false, onRequestClose } = props;
  const isShown = useTurn(isVisible, waits);
  if (!isShown) return null;
  return (
    <Modal transparent aria-label={label} onRequestClose={onRequestClose ?? onBack} hasCloseButton={!onRequestClose}>
      {onRequestClose && <Backdrop onPress={onRequestClose} />}
      <LibraryPopover {...props} from={anchor} mode={PopoverMode.TOOLTIP} />
    </Modal>
  );
}
