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
interface Frame {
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
  const frames: Frame[] = [{ ...DEFAULT_STYLE, x: 0, y: 0, scaleX: scale, scaleY: scale }];
  for (const [, isClosing, tagName = '', attributes = '', isSelfClosing, text = ''] of drawing.matchAll(TAG)) {
    if (isClosing) {
      frames.pop();
      continue;
    }
    const getAttribute: GetAttribute = (name) => attributes.match(new RegExp(`\\s${name}="([^"]*)"`))?.[1];
    const frame = createChildFrame(frames.at(-1)!, getAttribute);
    if (!isSelfClosing) frames.push(frame);
    if (frame.isHidden) continue;

    if (tagName === 'text' || tagName === 'tspan') {
      const [x, y] = [getAttribute('x'), getAttribute('y')];
      if (x || y)
        textLines.push({
          x: frame.x + Number(x ?? 0) * frame.scaleX,
          y: frame.y + Number(y ?? 0) * frame.scaleY,
          anchor: frame.anchor,
          runs: [],
        });
      const runs = textLines.at(-1)?.runs;
      const visibleText = normalizeText(unescapeXml(text), !runs?.length);
      if (visibleText) runs?.push({ ...frame, text: visibleText, color: frame.fill, size: frame.size * frame.scaleY });
      continue;
    }
    const path =
      tagName === 'use' ? glyphs.get(getAttribute('xlink:href') ?? '') : readShapePath(tagName, getAttribute);
    if (!path) continue;
    const transformedPath = transformPath(path, frame);
    const isUnfilled = getAttribute('fill') === 'none' || getAttribute('fill-opacity') === '0';
    outlines.push({
      path: frame.rotation ? rotatePath(transformedPath, frame.rotation) : transformedPath,
      fill: isUnfilled ? undefined : frame.fill,
      stroke: readStroke(getAttribute, frame.color, scale),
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

/** Maps the references in `<use>` to the outlines of music signs. Flips them, because a font's y axis points up. */
export function readGlyphs(svg: string): Map<string, PathStep[]> {
  const flip = { x: 0, y: 0, scaleX: 1, scaleY: -1 };
  const matches = svg.matchAll(/<g id="([^"]+)">\s*<path [^>]*\bd="([^"]+)"/g);
  return new Map([...matches].map(([, id, d = '']) => [`#${id}`, transformPath(parsePath(d), flip)]));
}

function createChildFrame(parent: Frame, getAttribute: GetAttribute): Frame {
  const frame = { ...parent };
  const transform = getAttribute('transform') ?? '';
  const [x = 0, y = 0] = parseNumbers(transform.match(/translate\(([^)]*)\)/)?.[1]);
  const [scaleX = 1, scaleY = scaleX] = parseNumbers(transform.match(/scale\(([^)]*)\)/)?.[1]);
  frame.x += x * parent.scaleX;
  frame.y += y * parent.scaleY;
  const [angle, centerX = 0, centerY = 0] = parseNumbers(transform.match(/rotate\(([^)]*)\)/)?.[1]);
  if (angle) frame.rotation = { angle, x: frame.x + centerX * parent.scaleX, y: frame.y + centerY * parent.scaleY };
  frame.scaleX *= scaleX;
  frame.scaleY *= scaleY;

  frame.isHidden = (getAttribute('visibility') ?? (frame.isHidden ? 'hidden' : '')) === 'hidden';
  frame.fill = parseColor(getAttribute('fill')) ?? frame.fill;
  frame.color = parseColor(getAttribute('color')) ?? frame.color;
  frame.anchor = getAttribute('text-anchor') ?? frame.anchor;

  // The same styles are in `scoreView.css`.
  const className = getAttribute('class') ?? '';
  if (/^(ending|fing|reh|tempo)\b/.test(className)) frame.bold = true;
  if (/^(dir|dynam|mNum)\b/.test(className)) frame.italic = true;
  frame.bold = (getAttribute('font-weight') ?? (frame.bold ? 'bold' : '')) === 'bold';
  frame.italic = (getAttribute('font-style') ?? (frame.italic ? 'italic' : '')) === 'italic';
  frame.size = Number.parseFloat(getAttribute('font-size') ?? String(frame.size));
  return frame;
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
