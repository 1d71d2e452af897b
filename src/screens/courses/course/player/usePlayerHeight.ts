import { useWindowDimensions } from '@/core';

const headerHeight = 56;

/** Of the lesson's place on the screen. In a flat window it ends where the window does, so its controls are in view. */
export function usePlayerHeight() {
  const { width, height } = useWindowDimensions();
  return Math.min(0.563 * width, height - headerHeight);
}
