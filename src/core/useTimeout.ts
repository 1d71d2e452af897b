import { useEffect, useEffectEvent } from 'react';

/** Calls `action` so many ms after the component has appeared or `isOn` has turned true, unless that ends first. */
export function useTimeout(action: () => void, delay: number, isOn = true) {
  const act = useEffectEvent(action);
  useEffect(() => {
    if (!isOn) return undefined;
    const timer = setTimeout(() => act(), delay);
    return () => clearTimeout(timer);
  }, [delay, isOn]);
}
