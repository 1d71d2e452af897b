/**
 * Reads the outlines and texts from the SVG of a page, with positions in px of the page. Only supports what Verovio
 * writes, and needs no DOM, so that PDF files can be created in a worker and in Node.
 */

import { unescapeXml } from '../score/xml';
import { transformPath, type PathStep, parsePath, type Turn, rotatePath } from './svgPath';

export interface Outline {
  path: PathStep[];
  /** Fill color, or undefined if there is no fill. */
  fill?: string;
  line?: Line;
}

interface Line {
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
  turn?: Turn;
  isHidden: boolean;
  fill: string;
  /** Color of lines. */
  color: string;
  anchor: string;
  bold: boolean;
  italic: boolean;
  size: number;
}

const PLAIN = {
  isHidden: false,
  fill: '#000000',
  color: '#000000',
  anchor: 'start',
  bold: false,
  italic: false,
  size: 0,
};

type Attribute = (name: string) => string | undefined;

const TAG = /<(\/?)([\w:]+)((?:\s+[\w:-]+="[^"]*")*)\s*(\/?)>([^<]*)/g;

export function readShapes(svg: string): { outlines: Outline[]; lines: TextLine[] } {
  const glyphs = readGlyphs(svg);
  const drawing = svg.slice(svg.indexOf('class="definition-scale"'), svg.indexOf('</svg>'));
  const width = (text: string) => Number(text.match(/viewBox="0 0 ([\d.]+)/)?.[1]);
  const scale = width(svg) / width(drawing);

  const outlines: Outline[] = [];
  const lines: TextLine[] = [];
  const frames: Frame[] = [{ ...PLAIN, x: 0, y: 0, scaleX: scale, scaleY: scale }];
  for (const [, closing, tag = '', attributes = '', isEmpty, text = ''] of drawing.matchAll(TAG)) {
    if (closing) {
      frames.pop();
      continue;
    }
    const attribute: Attribute = (name) => attributes.match(new RegExp(`\\s${name}="([^"]*)"`))?.[1];
    const frame = inside(frames.at(-1)!, attribute);
    if (!isEmpty) frames.push(frame);
    if (frame.isHidden) continue;

    if (tag === 'text' || tag === 'tspan') {
      const [x, y] = [attribute('x'), attribute('y')];
      if (x || y)
        lines.push({
          x: frame.x + Number(x ?? 0) * frame.scaleX,
          y: frame.y + Number(y ?? 0) * frame.scaleY,
          anchor: frame.anchor,
          runs: [],
        });
      const runs = lines.at(-1)?.runs;
      const shown = shownText(unescapeXml(text), !runs?.length);
      if (shown) runs?.push({ ...frame, text: shown, color: frame.fill, size: frame.size * frame.scaleY });
      continue;
    }
    const path = tag === 'use' ? glyphs.get(attribute('xlink:href') ?? '') : shapePath(tag, attribute);
    if (!path) continue;
    const placed = transformPath(path, frame);
    const isOpen = attribute('fill') === 'none' || attribute('fill-opacity') === '0';
    outlines.push({
      path: frame.turn ? rotatePath(placed, frame.turn) : placed,
      fill: isOpen ? undefined : frame.fill,
      line: lineOf(attribute, frame.color, scale),
    });
  }
  return { outlines, lines };
}

function lineOf(attribute: Attribute, color: string, scale: number): Line | undefined {
  const width = Number(attribute('stroke-width') ?? 0) * scale;
  if (!width) return undefined;
  const dashes = numbers(attribute('stroke-dasharray')).map((length) => length * scale);
  return { color, width, isRound: attribute('stroke-linecap') === 'round', dashes };
}

/**
 * Returns text as a browser shows it: collapses whitespace, trims the start of a line, removes soft hyphens, and
 * combines letters with the accents that follow them.
 */
const shownText = (text: string, isFirst: boolean) =>
  text
    .replace(/[ \t\r\n]+/g, ' ')
    .replace(isFirst ? /^ / : '', '')
    .replaceAll('\u00a0', ' ')
    .replaceAll('\u00ad', '')
    .normalize();

/** Maps the references in `<use>` to the outlines of music signs. Flips them, because a font's y axis points up. */
export function readGlyphs(svg: string): Map<string, PathStep[]> {
  const upwards = { x: 0, y: 0, scaleX: 1, scaleY: -1 };
  const found = svg.matchAll(/<g id="([^"]+)">\s*<path [^>]*\bd="([^"]+)"/g);
  return new Map([...found].map(([, id, d = '']) => [`#${id}`, transformPath(parsePath(d), upwards)]));
}

function inside(outer: Frame, attribute: Attribute): Frame {
  const frame = { ...outer };
  const transform = attribute('transform') ?? '';
  const [x = 0, y = 0] = numbers(transform.match(/translate\(([^)]*)\)/)?.[1]);
  const [scaleX = 1, scaleY = scaleX] = numbers(transform.match(/scale\(([^)]*)\)/)?.[1]);
  frame.x += x * outer.scaleX;
  frame.y += y * outer.scaleY;
  const [angle, turnX = 0, turnY = 0] = numbers(transform.match(/rotate\(([^)]*)\)/)?.[1]);
  if (angle) frame.turn = { angle, x: frame.x + turnX * outer.scaleX, y: frame.y + turnY * outer.scaleY };
  frame.scaleX *= scaleX;
  frame.scaleY *= scaleY;

  frame.isHidden = (attribute('visibility') ?? (frame.isHidden ? 'hidden' : '')) === 'hidden';
  frame.fill = colorOf(attribute('fill')) ?? frame.fill;
  frame.color = colorOf(attribute('color')) ?? frame.color;
  frame.anchor = attribute('text-anchor') ?? frame.anchor;

  // The same styles are in `scoreView.css`.
  const group = attribute('class') ?? '';
  if (/^(ending|fing|reh|tempo)\b/.test(group)) frame.bold = true;
  if (/^(dir|dynam|mNum)\b/.test(group)) frame.italic = true;
  frame.bold = (attribute('font-weight') ?? (frame.bold ? 'bold' : '')) === 'bold';
  frame.italic = (attribute('font-style') ?? (frame.italic ? 'italic' : '')) === 'italic';
  frame.size = Number.parseFloat(attribute('font-size') ?? String(frame.size));
  return frame;
}

/** Only accepts colors like "#12abef", because Verovio copies any text that a score file has as a color. */
const colorOf = (text = '') => /^#[\da-f]{6}$/i.exec(text)?.[0];

const numbers = (text = '') =>
  text
    .split(/[\s,]+/)
    .filter(Boolean)
    .map(Number);

function shapePath(tag: string, attribute: Attribute): PathStep[] | undefined {
  const number = (name: string) => Number(attribute(name) ?? 0);
  switch (tag) {
    case 'path':
      return parsePath(attribute('d') ?? '');
    case 'polygon':
    case 'polyline':
      return parsePath(`M${attribute('points')}${tag === 'polygon' ? 'Z' : ''}`);
    case 'rect':
      return parsePath(`M${number('x')} ${number('y')}h${number('width')}v${number('height')}h${-number('width')}Z`);
    case 'ellipse': {
      const [x, y, a, b] = [number('cx'), number('cy'), number('rx'), number('ry')];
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
