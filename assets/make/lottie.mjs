// Creates Lottie animations. Supports only the parts of the format that the app needs. Times are in seconds.

import svgpath from 'svgpath';

/**
 * Keyframe times and the end of the animation both use this rate, so changing it keeps the timing
 * in seconds.
 */
const FRAMES = 60;

const createStaticProperty = (value) => ({ a: 0, k: value });
/**
 * Starts and ends each change slowly, with the fastest part in between.
 */
const easing = { i: { x: [0.3], y: [1] }, o: { x: [0.5], y: [0] } };

/** Creates a Lottie property from a fixed value or from a list of keyframes, each as [time, value]. */
function createProperty(value) {
  // Only a list whose first item is a list counts as keyframes: [420, 420] is a fixed value, [[0,
  // [60, 60]]] is not.
  if (!Array.isArray(value?.[0])) return createStaticProperty(value);
  // A time of 0.25 becomes frame 15. The value is always stored as a list, so a single number such
  // as an opacity is wrapped.
  return { a: 1, k: value.map(([time, stop]) => ({ t: Math.round(time * FRAMES), s: [stop].flat(), ...easing })) };
}

const createTransform = ({ position = [0, 0], scale = [100, 100], opacity = 100, rotation = 0 } = {}) => ({
  a: createStaticProperty([0, 0]),
  p: createProperty(position),
  s: createProperty(scale),
  r: createProperty(rotation),
  o: createProperty(opacity),
});

/**
 * Expects # and six digits and returns channels from 0 to 1: #D9D3FF gives about 0.85, 0.83 and 1.
 * Further digits, such as an alpha value, are ignored.
 */
const parseHexColor = (hex) => [1, 3, 5].map((start) => parseInt(hex.slice(start, start + 2), 16) / 255);

export const createFill = (color) => ({
  ty: 'fl',
  c: createStaticProperty([...parseHexColor(color), 1]),
  o: createStaticProperty(100),
  r: 1,
});
export const createStroke = (color, width) => ({
  ty: 'st',
  c: createStaticProperty([...parseHexColor(color), 1]),
  o: createStaticProperty(100),
  w: createStaticProperty(width),
  lc: 2,
  lj: 2,
});
export const createEllipse = (width, height = width) => ({
  ty: 'el',
  p: createStaticProperty([0, 0]),
  s: createStaticProperty([width, height]),
});
export const createRectangle = (size, radius) => ({
  ty: 'rc',
  p: createStaticProperty([0, 0]),
  s: createProperty(size),
  r: createStaticProperty(radius),
});
/** Limits the preceding paths to the part between `start` and `end`, in percent. */
export const createTrim = (end, start = 0) => ({
  ty: 'tm',
  s: createProperty(start),
  e: createProperty(end),
  o: createStaticProperty(0),
  m: 1,
});

/** Converts SVG path data to Lottie shapes. */
export function createPaths(data) {
  const subpaths = [];
  let lastPoint = [0, 0];
  let subpath;
  // Lottie stores handles relative to their own point. The outgoing handle belongs to the previous
  // point, so it replaces the zero placeholder there, before lastPoint moves on. With the defaults
  // both handles are zero, which gives a straight line.
  const addPoint = (point, outHandle = lastPoint, inHandle = point) => {
    subpath.o[subpath.o.length - 1] = [outHandle[0] - lastPoint[0], outHandle[1] - lastPoint[1]];
    subpath.v.push(point);
    subpath.i.push([inHandle[0] - point[0], inHandle[1] - point[1]]);
    subpath.o.push([0, 0]);
    lastPoint = point;
  };
  // Makes coordinates absolute and turns arcs and shorthand curves into full ones, so that the
  // commands below are enough.
  svgpath(data)
    .abs()
    .unarc()
    .unshort()
    .iterate(([command, ...numbers]) => {
      if (command === 'M') {
        lastPoint = numbers;
        subpath = { v: [numbers], i: [[0, 0]], o: [[0, 0]], c: false };
        subpaths.push(subpath);
      } else if (command === 'L') addPoint(numbers);
      else if (command === 'H') addPoint([numbers[0], lastPoint[1]]);
      else if (command === 'V') addPoint([lastPoint[0], numbers[0]]);
      else if (command === 'C') addPoint([numbers[4], numbers[5]], [numbers[0], numbers[1]], [numbers[2], numbers[3]]);
      else if (command === 'Q') {
        const [cx, cy, x, y] = numbers;
        // Raises a quadratic curve to a cubic one: each handle lies two thirds of the way to the
        // control point. From 0 to a control point at 3, that is 2.
        const getCubicHandle = ([fromX, fromY]) => [fromX + (2 / 3) * (cx - fromX), fromY + (2 / 3) * (cy - fromY)];
        addPoint([x, y], getCubicHandle(lastPoint), getCubicHandle([x, y]));
      } else if (command === 'Z') subpath.c = true;
    });
  return subpaths.map((shape) => ({ ty: 'sh', ks: createStaticProperty(shape) }));
}

export const createGroup = (parts, transformOptions) => {
  // The nested lists from createPaths are flattened, because the format expects one flat list that
  // ends with the transform.
  const { a, p, s, r, o } = createTransform(transformOptions);
  return { ty: 'gr', it: [...parts.flat(2), { ty: 'tr', a, p, s, r, o }] };
};

/** Returns an animation as JSON. The first layer is on top. */
export const createAnimation = (width, height, seconds, layers) =>
  JSON.stringify(
    {
      v: '5.7.0',
      fr: FRAMES,
      ip: 0,
      op: seconds * FRAMES,
      w: width,
      h: height,
      assets: [],
      layers: layers.map(({ parts, ...transformOptions }, index) => ({
        ty: 4,
        ind: index + 1,
        sr: 1,
        st: 0,
        ip: 0,
        op: seconds * FRAMES,
        ks: createTransform(transformOptions),
        shapes: parts.flat(),
      })),
    },
    (_, value) => (typeof value === 'number' ? Math.round(value * 1000) / 1000 : value),
  );
