import { useEffect } from 'react';
import { useDebouncedCallback } from './useDebouncedCallback';

/** Calls `action` once `isOn` has been true for `delay` ms. Unmounting cancels it. */
export function useTimeout(action: () => void, delay: number, isOn = true) {
  const { call, cancel } = useDebouncedCallback(action, delay);
  useEffect(() => {
    if (isOn) call();
    return cancel;
  }, [isOn, call, cancel]);
}
