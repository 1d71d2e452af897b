/** Returns which zone of a score was tapped. The outer quarters turn pages. */
export function getTapZone(x: number, width: number) {
  if (x < width / 4) return 'previous';
  return x > (3 * width) / 4 ? 'next' : 'center';
}
