/** A step of an SVG path, in absolute coordinates. */
export type PathStep = ['M' | 'L', number, number] | ['C', number, number, number, number, number, number] | ['Z'];

/** How many numbers each command takes. */
const ARGUMENT_COUNTS: Record<string, number> = { M: 2, L: 2, H: 1, V: 1, C: 6, S: 4, Z: 0 };

export function parsePath(text: string): PathStep[] {
  const path: PathStep[] = [];
  let [x, y, startX, startY] = [0, 0, 0, 0];
  let [controlX, controlY] = [0, 0]; // the last curve's second control point

  function addStep(command: string, isRelative: boolean, values: number[]) {
    const [fromX, fromY] = isRelative ? [x, y] : [0, 0];
    if (command === 'Z') {
      [x, y] = [startX, startY];
      path.push(['Z']);
      return;
    }
    if (command === 'H') values = [values[0]!, isRelative ? 0 : y];
    if (command === 'V') values = [isRelative ? 0 : x, values[0]!];
    const coordinates = values.map((value, i) => value + (i % 2 ? fromY : fromX));
    // A smooth curve continues in the direction of the curve before it, if there is one.
    if (command === 'S') coordinates.unshift(2 * x - controlX, 2 * y - controlY);
    [x, y] = coordinates.slice(-2) as [number, number];
    [controlX, controlY] = coordinates.length === 6 ? (coordinates.slice(2, 4) as [number, number]) : [x, y];
    if (command === 'M') [startX, startY] = [x, y];
    path.push([coordinates.length === 6 ? 'C' : command === 'M' ? 'M' : 'L', ...coordinates] as PathStep);
  }

  for (const [, letter = '', numbers = ''] of text.matchAll(/([a-z])([^a-z]*)/gi)) {
    const command = letter.toUpperCase();
    const argumentCount = ARGUMENT_COUNTS[command];
    if (argumentCount === undefined) throw new Error(`unknown path command ${letter}`);
    const values = (numbers.match(/-?\d*\.?\d+/g) ?? []).map(Number);
    if (!argumentCount) addStep(command, false, []);
    // If "M" has several points, the first one is where to move, and lines lead to the others.
    for (let i = 0; i < values.length; i += argumentCount)
      addStep(command === 'M' && i ? 'L' : command, letter !== command, values.slice(i, i + argumentCount));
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
    ([command, ...coordinates]) =>
      [command, ...coordinates.map((value, i) => (i % 2 ? y + value * scaleY : x + value * scaleX))] as PathStep,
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
  return path.map(([command, ...coordinates]) => {
    const rotatedCoordinates = coordinates.map((value, i) => {
      const [right, down] = i % 2 ? [coordinates[i - 1]! - x, value - y] : [value - x, coordinates[i + 1]! - y];
      return i % 2 ? y + right * sin + down * cos : x + right * cos - down * sin;
    });
    return [command, ...rotatedCoordinates] as PathStep;
  });
}
