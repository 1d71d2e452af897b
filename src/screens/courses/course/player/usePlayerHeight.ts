import { useWindowDimensions } from '@/core';

const headerHeight = 56;
/** For the course's title and its first lessons. */
const roomBelow = 440;
/** Less would make the notes in a lesson hard to read. */
const leastHeight = 360;

/** Of the lesson's place on the screen. In a flat window it ends where the window does, so its controls are in view. */
export function usePlayerHeight() {
  const { width, height } = useWindowDimensions();
  const room = height - headerHeight;
  return Math.min(0.563 * width, room, Math.max(room - roomBelow, leastHeight));
}
