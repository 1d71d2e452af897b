import { platform, useWindowDimensions } from '@/core';

/** Minimum width of the window in px for lists with columns. */
const minWidth = 600;

/** Returns whether lists have columns. They do on tablets, unless the window is as narrow as a phone. */
export function useHasColumns() {
  const { width } = useWindowDimensions();
  return platform.isTablet && width >= minWidth;
}
