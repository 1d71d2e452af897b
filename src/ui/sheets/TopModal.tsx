/*
 * Mounts a modal view only while `isShown` is true. `show` sets that state, but `hide` just asks
 * the view to dismiss itself. The state is cleared when the view reports the end through
 * `onModalDismiss`, so the children stay mounted until then.
 */
import { type ComponentProps, type Ref, useImperativeHandle, useRef, useState } from 'react';
import { View } from 'react-native';
import { TopModalView, type TopModalViewHandle } from '@platform';
import { globalStyles } from '../layout/globalStyles';

export interface TopModalRef {
  show: () => void;
  hide: () => void;
}

interface Props extends Omit<ComponentProps<typeof TopModalView>, 'ref'> {
  ref?: Ref<TopModalRef>;
}

const rootId = 'top-modal-root-view';

/** A modal that covers the whole window. Its `ref` shows and hides it. No screen uses it today. */
export function TopModal({ ref, onModalDismiss, children, ...rest }: Props) {
  const viewRef = useRef<TopModalViewHandle>(null);
  const [isShown, setIsShown] = useState(false);
  useImperativeHandle(ref, () => ({ show: () => setIsShown(true), hide: () => viewRef.current?.dismiss() }), []);

  // Without this reset, the next `show` would set true over true and change nothing.
  function handleDismiss() {
    setIsShown(false);
    onModalDismiss?.();
  }

  if (!isShown) return null;
  return (
    <TopModalView ref={viewRef} {...rest} onModalDismiss={handleDismiss}>
      <View id={rootId} aria-label={rootId} style={globalStyles.flex1}>
        {children}
      </View>
    </TopModalView>
  );
}
