import { useEffect } from 'react';
import { useDebouncedCallback } from './useDebouncedCallback';

/** Calls `action` once `isEnabled` has been true for `delay` ms. Unmounting cancels it. */
export function useTimeout(action: () => void, delay: number, isEnabled = true) {
  const { call, cancel } = useDebouncedCallback(action, delay);
  useEffect(() => {
    if (isEnabled) call();
    return cancel;
  }, [isEnabled, call, cancel]);
}
