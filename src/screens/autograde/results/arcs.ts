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
  const turn = sweep % (2 * Math.PI);
  const [cos, sin] = [Math.cos(rotation), Math.sin(rotation)];
  function pointAt(angle: number) {
    const [x, y] = [rx * Math.cos(angle), ry * Math.sin(angle)];
    return [cx + x * cos - y * sin, cy + x * sin + y * cos];
  }
  const flags = [turn > Math.PI, turn > 0].map(Number);
  return ['M', ...pointAt(start), 'A', rx, ry, (rotation * 180) / Math.PI, ...flags, ...pointAt(start + turn)].join(
    ' ',
  );
}
