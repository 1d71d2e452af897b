/** The outer quarters of a score turn its pages. */
export function getTapZone(x: number, width: number) {
  if (x < width / 4) return 'previous';
  return x > (3 * width) / 4 ? 'next' : 'center';
}
