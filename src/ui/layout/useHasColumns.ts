import { platform, useWindowDimensions } from '@/core';

/** Minimum width of the window in px for columns. */
const minWidth = 600;

/** Returns whether a screen has columns. That's the case on tablets, unless the window is as narrow as a phone. */
export function useHasColumns() {
  const { width } = useWindowDimensions();
  return platform.isTablet && width >= minWidth;
}
