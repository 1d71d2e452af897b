/**
 * Converts angles and builds the path data for the gauge's arcs, with both end points computed
 * from the same ellipse formula.
 */
export const toRadians = (degrees: number) => (degrees * Math.PI) / 180;

/** Returns the path of an SVG arc. Angles are in radians, clockwise from three o'clock. */
export function getSvgEllipseArcPath(
  cx: number,
  cy: number,
  rx: number,
  ry: number,
  start: number,
  sweep: number,
  rotation: number,
) {
  // A full turn wraps to 0 and yields no visible arc, so sweeps should stay below 360°. The gauge
  // needs at most 270°.
  const normalizedSweep = sweep % (2 * Math.PI);
  const [cos, sin] = [Math.cos(rotation), Math.sin(rotation)];
  function getPoint(angle: number) {
    const [x, y] = [rx * Math.cos(angle), ry * Math.sin(angle)];
    return [cx + x * cos - y * sin, cy + x * sin + y * cos];
  }
  // SVG's large-arc and sweep flags: 189° gives 1 and 1, the longer way round, clockwise.
  const flags = [normalizedSweep > Math.PI, normalizedSweep > 0].map(Number);
  return [
    'M',
    ...getPoint(start),
    'A',
    rx,
    ry,
    (rotation * 180) / Math.PI,
    ...flags,
    ...getPoint(start + normalizedSweep),
  ].join(' ');
}
