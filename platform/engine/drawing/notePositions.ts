/** Where notes and bars stand on a drawn page, read out of its SVG text: a worker has no DOM. */

import type { Score } from '../score/score';
import { QUARTER_TOLERANCE } from '../score/writtenBars';
import { parseBarId } from './barIds';

export interface Band {
  top: number;
  bottom: number;
}

export interface Anchor extends Band {
  quarter: number;
  x: number;
}

export interface DrawnBar extends Band {
  /** Among all bars as written, from 0. */
  index: number;
  left: number;
  right: number;
}

/** In px of the page. */
export interface Places {
  width: number;
  height: number;
  anchors: Anchor[];
  bars: DrawnBar[];
}

/** A place in time and the ids of what begins there. */
interface Step {
  quarter: number;
  ids: string[];
  /** The index of the bar, if it is the start of one. */
  bar?: number;
}

/** The steps through some bars as they are played. A rest too many stands behind the end of its bar. */
export function groupNotesByTime({ parts, barLengths }: Score, played: { index: number; quarter: number }[]): Step[] {
  return played.flatMap(({ index, quarter: start }) => {
    const steps = new Map<number, Step>([[0, { quarter: start, ids: [], bar: index }]]);
    for (const { id, quarter, isGrace } of parts.flatMap(({ bars }) => bars[index]!.notes)) {
      if (isGrace || quarter > barLengths[index]! - QUARTER_TOLERANCE) continue;
      const place = Math.round(quarter * 1000);
      if (!steps.has(place)) steps.set(place, { quarter: start + quarter, ids: [] });
      steps.get(place)!.ids.push(id);
    }
    return [...steps.values()].sort((a, b) => a.quarter - b.quarter);
  });
}

interface System extends Band {
  bars: { id: string; left: number; right: number }[];
}

const TOKEN =
  /<g id="([^"]+)"[^>]*class="(system|measure|staff|note|rest|mRest|multiRest|space)\b|<path d="M(-?\d+) (-?\d+) L(-?\d+) (-?\d+)"|<use [^>]*translate\((-?\d+), (-?\d+)\)/g;

export function readNotePositions(svg: string, steps: Step[]): Places {
  const numbers = (pattern: RegExp) => (svg.match(pattern) ?? []).slice(1).map(Number);
  const [width = 0, height = 0] = numbers(/viewBox="0 0 ([\d.]+) ([\d.]+)"/);
  const [inner = width] = numbers(/definition-scale"[^>]*viewBox="0 0 ([\d.]+)/);
  const [shiftX = 0, shiftY = 0] = numbers(/page-margin"[^>]*translate\(([-\d.]+), ?([-\d.]+)/);
  const toX = (x: number) => ((x + shiftX) * width) / inner;
  const toY = (y: number) => ((y + shiftY) * width) / inner;
  const band = ({ top, bottom }: System) => ({ top: toY(top), bottom: toY(bottom) });

  const { systems, elements } = readSystems(svg);
  const bars = systems.flatMap((system) =>
    system.bars.map(({ id, left, right }) => ({
      index: parseBarId(id),
      left: toX(left),
      right: toX(right),
      ...band(system),
    })),
  );
  const anchors = steps.flatMap(({ quarter, ids, bar }): Anchor[] | Anchor => {
    const drawn = ids.flatMap((id) => elements.get(id) ?? []);
    if (drawn[0]) return { quarter, x: toX(Math.min(...drawn.map(({ x }) => x))), ...band(drawn[0].system) };
    // A bar may begin with nothing to see: it is empty, or a sign stands for its notes.
    const empty = bars.find(({ index }) => index === bar);
    return empty ? { quarter, x: empty.left, top: empty.top, bottom: empty.bottom } : [];
  });
  return { width, height, anchors, bars };
}

/** The staff lines give a system's height and its bars' edges, the note heads the notes' places. */
function readSystems(svg: string) {
  const systems: System[] = [];
  const elements = new Map<string, { x: number; system: System }>();
  let system: System | undefined;
  let bar: System['bars'][number] | undefined;
  let element: string | undefined;
  let staffLines = 0;
  for (const [, id = '', kind, x1, y1, x2, y2, x] of svg.matchAll(TOKEN)) {
    if (kind === 'system') systems.push((system = { top: Infinity, bottom: -Infinity, bars: [] }));
    else if (kind === 'measure') system?.bars.push((bar = { id, left: Infinity, right: -Infinity }));
    else if (kind === 'staff') staffLines = 5;
    else if (kind) element = id;
    else if (x1 !== undefined) {
      if (!system || !bar || !staffLines || y1 !== y2) continue;
      staffLines--;
      system.top = Math.min(system.top, Number(y1));
      system.bottom = Math.max(system.bottom, Number(y1));
      bar.left = Math.min(bar.left, Number(x1));
      bar.right = Math.max(bar.right, Number(x2));
    } else if (element && system) {
      elements.set(element, { x: Number(x), system });
      element = undefined;
    }
  }
  return { systems, elements };
}
