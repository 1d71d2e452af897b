import { type EdgeInsets, initialWindowMetrics, useSafeAreaInsets } from 'react-native-safe-area-context';

interface StaticInsets extends EdgeInsets {
  /** Padding below the last element: the bottom inset, or 16 if there is none. */
  bottomWithAndroid: number;
}

let firstReading: StaticInsets | undefined;

/** Returns the safe-area insets at startup, for styles that are created when a module loads. */
export function staticSafeArea(): StaticInsets {
  if (firstReading) return firstReading;
  const insets = initialWindowMetrics?.insets;
  if (!insets) return { top: 0, bottom: 0, left: 0, right: 0, bottomWithAndroid: 16 };
  firstReading = { ...insets, bottomWithAndroid: insets.bottom || 16 };
  return firstReading;
}

/** Returns the current safe-area insets. Sides without an inset get the value of `fallback`. */
export function useAppSafeArea(fallback: Partial<EdgeInsets> = {}): EdgeInsets {
  const insets = useSafeAreaInsets();
  const side = (name: keyof EdgeInsets) => insets[name] || fallback[name] || 0;
  return { top: side('top'), bottom: side('bottom'), left: side('left'), right: side('right') };
}
