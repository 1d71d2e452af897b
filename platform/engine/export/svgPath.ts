/** A step of an SVG path, in absolute coordinates. */
export type PathStep = ['M' | 'L', number, number] | ['C', number, number, number, number, number, number] | ['Z'];

/** How many numbers each command takes. */
const ARGUMENT_COUNTS: Record<string, number> = { M: 2, L: 2, H: 1, V: 1, C: 6, S: 4, Z: 0 };

export function parsePath(text: string): PathStep[] {
  const path: PathStep[] = [];
  let [x, y, startX, startY] = [0, 0, 0, 0];
  let [controlX, controlY] = [0, 0]; // the last curve's second control point

  function addStep(kind: string, isRelative: boolean, values: number[]) {
    const [fromX, fromY] = isRelative ? [x, y] : [0, 0];
    if (kind === 'Z') {
      [x, y] = [startX, startY];
      path.push(['Z']);
      return;
    }
    if (kind === 'H') values = [values[0]!, isRelative ? 0 : y];
    if (kind === 'V') values = [isRelative ? 0 : x, values[0]!];
    const points = values.map((value, i) => value + (i % 2 ? fromY : fromX));
    // A smooth curve continues in the direction of the curve before it, if there is one.
    if (kind === 'S') points.unshift(2 * x - controlX, 2 * y - controlY);
    [x, y] = points.slice(-2) as [number, number];
    [controlX, controlY] = points.length === 6 ? (points.slice(2, 4) as [number, number]) : [x, y];
    if (kind === 'M') [startX, startY] = [x, y];
    path.push([points.length === 6 ? 'C' : kind === 'M' ? 'M' : 'L', ...points] as PathStep);
  }

  for (const [, letter = '', numbers = ''] of text.matchAll(/([a-z])([^a-z]*)/gi)) {
    const kind = letter.toUpperCase();
    const argumentCount = ARGUMENT_COUNTS[kind];
    if (argumentCount === undefined) throw new Error(`unknown path command ${letter}`);
    const values = (numbers.match(/-?\d*\.?\d+/g) ?? []).map(Number);
    if (!argumentCount) addStep(kind, false, []);
    // If "M" has several points, the first one is where to move, and lines lead to the others.
    for (let i = 0; i < values.length; i += argumentCount)
      addStep(kind === 'M' && i ? 'L' : kind, letter !== kind, values.slice(i, i + argumentCount));
  }
  return path;
}

interface Transform {
  x: number;
  y: number;
  scaleX: number;
  scaleY: number;
}

export function transformPath(path: PathStep[], { x, y, scaleX, scaleY }: Transform): PathStep[] {
  return path.map(
    ([kind, ...points]) =>
      [kind, ...points.map((value, i) => (i % 2 ? y + value * scaleY : x + value * scaleX))] as PathStep,
  );
}

/** A clockwise rotation around a point, in degrees. */
export interface Rotation {
  angle: number;
  x: number;
  y: number;
}

export function rotatePath(path: PathStep[], { angle, x, y }: Rotation): PathStep[] {
  const [sin, cos] = [Math.sin((angle * Math.PI) / 180), Math.cos((angle * Math.PI) / 180)];
  return path.map(([kind, ...points]) => {
    const rotatedPoints = points.map((value, i) => {
      const [right, down] = i % 2 ? [points[i - 1]! - x, value - y] : [value - x, points[i + 1]! - y];
      return i % 2 ? y + right * sin + down * cos : x + right * cos - down * sin;
    });
    return [kind, ...rotatedPoints] as PathStep;
  });
}
