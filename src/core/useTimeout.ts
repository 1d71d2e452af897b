import { useEffect } from 'react';
import { useDebouncedCallback } from './useDebouncedCallback';

/** Calls `action` so many ms after the component has appeared or `isOn` has turned true, unless that ends first. */
export function useTimeout(action: () => void, delay: number, isOn = true) {
  const { call, cancel } = useDebouncedCallback(action, delay);
  useEffect(() => {
    if (isOn) call();
    return cancel;
  }, [isOn, call, cancel]);
}
