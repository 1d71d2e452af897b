import { useWindowDimensions } from '@/core';

const headerHeight = 56;
/** Space in px below the player for the course's title and first lessons. */
const spaceBelow = 440;
/** Height in px below which the notes in a lesson would be hard to read. */
const minHeight = 360;

/** Returns the player's height. In a low window, the player ends at the bottom edge, to keep its controls visible. */
export function usePlayerHeight() {
  const { width, height } = useWindowDimensions();
  const availableHeight = height - headerHeight;
  return Math.min(0.563 * width, availableHeight, Math.max(availableHeight - spaceBelow, minHeight));
}
