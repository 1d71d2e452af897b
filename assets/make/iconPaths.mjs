// Finds the path data of an icon by its name, in customIcons.mjs or in the icon set.

import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { customIcons } from './customIcons.mjs';

const require = createRequire(import.meta.url);

/**
 * Circles have only r, so both radii fall back to it. Two half arcs are needed because an SVG arc
 * that ends where it starts draws nothing.
 */
const getEllipsePath = ({ cx, cy, r, rx = r, ry = r }) =>
  `M${cx - rx} ${cy}a${rx} ${ry} 0 1 0 ${2 * rx} 0a${rx} ${ry} 0 1 0 ${-2 * rx} 0`;

const pathBuilders = {
  path: ({ d }) => d,
  circle: getEllipsePath,
  ellipse: getEllipsePath,
  line: ({ x1, y1, x2, y2 }) => `M${x1} ${y1}L${x2} ${y2}`,
  polyline: ({ points }) => `M${points}`,
  // Square corners leave out the arcs. When only rx is given, ry follows it.
  rect({ x = 0, y = 0, width, height, rx = 0, ry = rx }) {
    const [edgeWidth, edgeHeight] = [width - 2 * rx, height - 2 * ry];
    const getCornerPath = (dx, dy) => (rx ? `a${rx} ${ry} 0 0 1 ${dx} ${dy}` : '');
    return `M${x + rx} ${y}h${edgeWidth}${getCornerPath(rx, ry)}v${edgeHeight}${getCornerPath(-rx, ry)}h${-edgeWidth}${getCornerPath(-rx, -ry)}v${-edgeHeight}${getCornerPath(rx, -ry)}z`;
  },
};

/**
 * Numbers must be real numbers, or x + rx would join two texts. Blank text stays as it is, because
 * Number('') is 0.
 */
const parseValue = (text) => (text.trim() === '' || Number.isNaN(Number(text)) ? text : Number(text));

export function getIconPaths(name) {
  // A custom icon wins over one of the same name in the set. A name found in neither throws.
  if (customIcons[name]) return customIcons[name];
  const svg = readFileSync(require.resolve(`lucide-static/icons/${name}.svg`), 'utf8');
  return [...svg.matchAll(/<(path|circle|ellipse|line|polyline|rect) ([^>]*)\/>/g)].map(([, tagName, attributes]) =>
    pathBuilders[tagName](
      Object.fromEntries([...attributes.matchAll(/([\w-]+)="([^"]*)"/g)].map(([, key, raw]) => [key, parseValue(raw)])),
    ),
  );
}
