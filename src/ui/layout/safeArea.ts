import { type EdgeInsets, initialWindowMetrics, useSafeAreaInsets } from 'react-native-safe-area-context';

interface StaticInsets extends EdgeInsets {
  /** A padding below the last element: never 0. */
  bottomWithAndroid: number;
}

let firstReading: StaticInsets | undefined;

/** The insets at the start, for style sheets that are built at load. */
export function staticSafeArea(): StaticInsets {
  if (firstReading) return firstReading;
  const insets = initialWindowMetrics?.insets;
  if (!insets) return { top: 0, bottom: 0, left: 0, right: 0, bottomWithAndroid: 16 };
  firstReading = { ...insets, bottomWithAndroid: insets.bottom || 16 };
  return firstReading;
}

/** The current insets; a side without one takes the fallback's value. */
export function useAppSafeArea(fallback: Partial<EdgeInsets> = {}): EdgeInsets {
  const insets = useSafeAreaInsets();
  const side = (name: keyof EdgeInsets) => insets[name] || fallback[name] || 0;
  return { top: side('top'), bottom: side('bottom'), left: side('left'), right: side('right') };
}
