/**
 * Reads the outlines and texts from the SVG of a page, with positions in px of the page. Only supports what Verovio
 * writes, and needs no DOM, so that PDF files can be created in a worker and in Node.
 */

import { unescapeXml } from '../score/xml';
import { transformPath, type PathStep, parsePath, type Rotation, rotatePath } from './svgPath';

export interface Outline {
  path: PathStep[];
  /** Fill color, or undefined if there is no fill. */
  fill?: string;
  stroke?: Stroke;
}

interface Stroke {
  color: string;
  width: number;
  isRound: boolean;
  /** Lengths of the dashes and gaps. Empty for a solid line. */
  dashes: number[];
}

export interface TextRun {
  text: string;
  color: string;
  size: number;
  bold: boolean;
  italic: boolean;
}

/** Text runs that follow each other without a gap. */
export interface TextLine {
  x: number;
  y: number;
  anchor: string;
  runs: TextRun[];
}

/** The transform and style that an element passes on to its children. */
interface DrawingState {
  x: number;
  y: number;
  scaleX: number;
  scaleY: number;
  /** Verovio rotates the wavy lines of arpeggios. */
  rotation?: Rotation;
  isHidden: boolean;
  fill: string;
  /** Color of lines. */
  color: string;
  anchor: string;
  bold: boolean;
  italic: boolean;
  size: number;
}

const DEFAULT_STYLE = {
  isHidden: false,
  fill: '#000000',
  color: '#000000',
  anchor: 'start',
  bold: false,
  italic: false,
  size: 0,
};

type GetAttribute = (name: string) => string | undefined;

const TAG = /<(\/?)([\w:]+)((?:\s+[\w:-]+="[^"]*")*)\s*(\/?)>([^<]*)/g;

export function readShapes(svg: string): { outlines: Outline[]; textLines: TextLine[] } {
  const glyphs = readGlyphs(svg);
  const drawing = svg.slice(svg.indexOf('class="definition-scale"'), svg.indexOf('</svg>'));
  const getViewBoxWidth = (text: string) => Number(text.match(/viewBox="0 0 ([\d.]+)/)?.[1]);
  const scale = getViewBoxWidth(svg) / getViewBoxWidth(drawing);

  const outlines: Outline[] = [];
  const textLines: TextLine[] = [];
  const states: DrawingState[] = [{ ...DEFAULT_STYLE, x: 0, y: 0, scaleX: scale, scaleY: scale }];
  for (const [, isClosing, tagName = '', attributes = '', isSelfClosing, text = ''] of drawing.matchAll(TAG)) {
    if (isClosing) {
      states.pop();
      continue;
    }
    const getAttribute: GetAttribute = (name) => attributes.match(new RegExp(`\\s${name}="([^"]*)"`))?.[1];
    const state = createChildState(states.at(-1)!, getAttribute);
    if (!isSelfClosing) states.push(state);
    if (state.isHidden) continue;

    if (tagName === 'text' || tagName === 'tspan') {
      const [x, y] = [getAttribute('x'), getAttribute('y')];
      if (x || y)
        textLines.push({
          x: state.x + Number(x ?? 0) * state.scaleX,
          y: state.y + Number(y ?? 0) * state.scaleY,
          anchor: state.anchor,
          runs: [],
        });
      const runs = textLines.at(-1)?.runs;
      const visibleText = normalizeText(unescapeXml(text), !runs?.length);
      if (visibleText) runs?.push({ ...state, text: visibleText, color: state.fill, size: state.size * state.scaleY });
      continue;
    }
    const path =
      tagName === 'use' ? glyphs.get(getAttribute('xlink:href') ?? '') : readShapePath(tagName, getAttribute);
    if (!path) continue;
    const transformedPath = transformPath(path, state);
    const isUnfilled = getAttribute('fill') === 'none' || getAttribute('fill-opacity') === '0';
    outlines.push({
      path: state.rotation ? rotatePath(transformedPath, state.rotation) : transformedPath,
      fill: isUnfilled ? undefined : state.fill,
      stroke: readStroke(getAttribute, state.color, scale),
    });
  }
  return { outlines, textLines };
}

function readStroke(getAttribute: GetAttribute, color: string, scale: number): Stroke | undefined {
  const width = Number(getAttribute('stroke-width') ?? 0) * scale;
  if (!width) return undefined;
  const dashes = parseNumbers(getAttribute('stroke-dasharray')).map((length) => length * scale);
  return { color, width, isRound: getAttribute('stroke-linecap') === 'round', dashes };
}

/**
 * Returns text as a browser shows it: collapses whitespace, trims the start of a line, removes soft hyphens, and
 * combines letters with the accents that follow them.
 */
const normalizeText = (text: string, isFirst: boolean) =>
  text
    .replace(/[ \t\r\n]+/g, ' ')
    .replace(isFirst ? /^ / : '', '')
    .replaceAll('\u00a0', ' ')
    .replaceAll('\u00ad', '')
    .normalize();

/** Maps the references in `<use>` to the outlines of glyphs. Flips them, because a font's y axis points up. */
export function readGlyphs(svg: string): Map<string, PathStep[]> {
  const flip = { x: 0, y: 0, scaleX: 1, scaleY: -1 };
  const matches = svg.matchAll(/<g id="([^"]+)">\s*<path [^>]*\bd="([^"]+)"/g);
  return new Map([...matches].map(([, id, d = '']) => [`#${id}`, transformPath(parsePath(d), flip)]));
}

function createChildState(parent: DrawingState, getAttribute: GetAttribute): DrawingState {
  const state = { ...parent };
  const transform = getAttribute('transform') ?? '';
  const [x = 0, y = 0] = parseNumbers(transform.match(/translate\(([^)]*)\)/)?.[1]);
  const [scaleX = 1, scaleY = scaleX] = parseNumbers(transform.match(/scale\(([^)]*)\)/)?.[1]);
  state.x += x * parent.scaleX;
  state.y += y * parent.scaleY;
  const [angle, centerX = 0, centerY = 0] = parseNumbers(transform.match(/rotate\(([^)]*)\)/)?.[1]);
  if (angle) state.rotation = { angle, x: state.x + centerX * parent.scaleX, y: state.y + centerY * parent.scaleY };
  state.scaleX *= scaleX;
  state.scaleY *= scaleY;

  state.isHidden = (getAttribute('visibility') ?? (state.isHidden ? 'hidden' : '')) === 'hidden';
  state.fill = parseColor(getAttribute('fill')) ?? state.fill;
  state.color = parseColor(getAttribute('color')) ?? state.color;
  state.anchor = getAttribute('text-anchor') ?? state.anchor;

  // The same styles are in `scoreView.css`.
  const className = getAttribute('class') ?? '';
  if (/^(ending|fing|reh|tempo)\b/.test(className)) state.bold = true;
  if (/^(dir|dynam|mNum)\b/.test(className)) state.italic = true;
  state.bold = (getAttribute('font-weight') ?? (state.bold ? 'bold' : '')) === 'bold';
  state.italic = (getAttribute('font-style') ?? (state.italic ? 'italic' : '')) === 'italic';
  state.size = Number.parseFloat(getAttribute('font-size') ?? String(state.size));
  return state;
}

/** Only accepts colors like "#12abef", because Verovio copies any text that a score file has as a color. */
const parseColor = (text = '') => /^#[\da-f]{6}$/i.exec(text)?.[0];

const parseNumbers = (text = '') =>
  text
    .split(/[\s,]+/)
    .filter(Boolean)
    .map(Number);

function readShapePath(tagName: string, getAttribute: GetAttribute): PathStep[] | undefined {
  const getNumber = (name: string) => Number(getAttribute(name) ?? 0);
  switch (tagName) {
    case 'path':
      return parsePath(getAttribute('d') ?? '');
    case 'polygon':
    case 'polyline':
      return parsePath(`M${getAttribute('points')}${tagName === 'polygon' ? 'Z' : ''}`);
    case 'rect':
      return parsePath(
        `M${getNumber('x')} ${getNumber('y')}h${getNumber('width')}v${getNumber('height')}h${-getNumber('width')}Z`,
      );
    case 'ellipse': {
      const [x, y, a, b] = [getNumber('cx'), getNumber('cy'), getNumber('rx'), getNumber('ry')];
      const [c, d] = [a * 0.5523, b * 0.5523]; // control points for a quarter of an ellipse
      return parsePath(
        `M${x + a} ${y}C${x + a} ${y + d} ${x + c} ${y + b} ${x} ${y + b}C${x - c} ${y + b} ${x - a} ${y + d} ${x - a} ${y}` +
          `C${x - a} ${y - d} ${x - c} ${y - b} ${x} ${y - b}C${x + c} ${y - b} ${x + a} ${y - d} ${x + a} ${y}Z`,
      );
    }
    default:
      return undefined;
  }
}
