import { useEffectEvent, useRef, useState } from 'react';
import { useOnFocus } from './navigationHooks';

interface Options<Value> {
  restore: (value: Value) => void;
  /** Called instead of `restore` if the screen was covered before its data had loaded. */
  load: () => void;
}

/**
 * Returns a screen's data for which the store has only one place, such as "the open course". While the store has the
 * data of another screen, `storeValue` must be undefined, and the screen's own copy is returned. When the screen is in
 * front again, `restore` should put the copy back into the store.
 */
export function usePerScreenState<Value extends object>(storeValue: Value | undefined, options: Options<Value>) {
  const [ownCopy, setOwnCopy] = useState(storeValue);
  if (storeValue && storeValue !== ownCopy) setOwnCopy(storeValue);

  const handleReturn = useEffectEvent(() => {
    if (storeValue) return;
    if (ownCopy) options.restore(ownCopy);
    else options.load();
  });
  const hasOpened = useRef(false);
  useOnFocus(() => {
    if (hasOpened.current) handleReturn();
    hasOpened.current = true;
  }, []);
  return storeValue ?? ownCopy;
}
