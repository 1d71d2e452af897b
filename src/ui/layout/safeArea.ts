import { type EdgeInsets, initialWindowMetrics, useSafeAreaInsets } from 'react-native-safe-area-context';

/** Returns the safe-area insets at startup, for styles that are created when a module loads. */
export function staticSafeArea() {
  const insets: EdgeInsets = initialWindowMetrics?.insets ?? { top: 0, bottom: 0, left: 0, right: 0 };
  return {
    ...insets,
    /** Padding below the last element: the bottom inset, or 16 if there is none. */
    bottomWithAndroid: insets.bottom || 16,
  };
}

/** Returns the current safe-area insets. Sides without an inset get the value of `fallback`. */
export function useAppSafeArea(fallback: Partial<EdgeInsets> = {}): EdgeInsets {
  const insets = useSafeAreaInsets();
  const getInset = (name: keyof EdgeInsets) => insets[name] || fallback[name] || 0;
  return { top: getInset('top'), bottom: getInset('bottom'), left: getInset('left'), right: getInset('right') };
}
