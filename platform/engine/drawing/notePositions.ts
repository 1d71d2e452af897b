/** Reads the positions of notes and bars from the text of an SVG, because a worker has no DOM. */

import type { Score } from '../score/score';
import { QUARTER_TOLERANCE } from '../score/writtenBars';
import { parseBarId } from './barIds';

export interface VerticalSpan {
  top: number;
  bottom: number;
}

export interface Anchor extends VerticalSpan {
  quarter: number;
  x: number;
}

export interface DrawnBar extends VerticalSpan {
  /** Index among all written bars, from 0. */
  index: number;
  left: number;
  right: number;
}

/** Size of a page and the positions on it, in px. */
export interface PagePositions {
  width: number;
  height: number;
  anchors: Anchor[];
  bars: DrawnBar[];
}

/** A time in the music, with the ids of the notes and rests that begin then. */
interface NoteGroup {
  quarter: number;
  ids: string[];
  /** Index of the bar that begins at this time, if any. */
  barIndex?: number;
}

/** Groups the notes and rests of `playedBars` by time. Skips grace notes, and rests beyond the end of a bar. */
export function groupNotesByTime(
  { parts, barLengths }: Score,
  playedBars: { index: number; quarter: number }[],
): NoteGroup[] {
  return playedBars.flatMap(({ index, quarter: start }) => {
    const noteGroups = new Map<number, NoteGroup>([[0, { quarter: start, ids: [], barIndex: index }]]);
    for (const { id, quarter, isGrace } of parts.flatMap(({ bars }) => bars[index]!.notes)) {
      if (isGrace || quarter > barLengths[index]! - QUARTER_TOLERANCE) continue;
      const roundedTime = Math.round(quarter * 1000);
      if (!noteGroups.has(roundedTime)) noteGroups.set(roundedTime, { quarter: start + quarter, ids: [] });
      noteGroups.get(roundedTime)!.ids.push(id);
    }
    return [...noteGroups.values()].sort((a, b) => a.quarter - b.quarter);
  });
}

interface System extends VerticalSpan {
  bars: { id: string; left: number; right: number }[];
}

const TOKEN =
  /<g id="([^"]+)"[^>]*class="(system|measure|staff|note|rest|mRest|multiRest|space)\b|<path d="M(-?\d+) (-?\d+) L(-?\d+) (-?\d+)"|<use [^>]*translate\((-?\d+), (-?\d+)\)/g;

export function readNotePositions(svg: string, noteGroups: NoteGroup[]): PagePositions {
  const matchNumbers = (pattern: RegExp) => (svg.match(pattern) ?? []).slice(1).map(Number);
  const [width = 0, height = 0] = matchNumbers(/viewBox="0 0 ([\d.]+) ([\d.]+)"/);
  const [innerWidth = width] = matchNumbers(/definition-scale"[^>]*viewBox="0 0 ([\d.]+)/);
  const [shiftX = 0, shiftY = 0] = matchNumbers(/page-margin"[^>]*translate\(([-\d.]+), ?([-\d.]+)/);
  const toPageX = (x: number) => ((x + shiftX) * width) / innerWidth;
  const toPageY = (y: number) => ((y + shiftY) * width) / innerWidth;
  const toPageSpan = ({ top, bottom }: System) => ({ top: toPageY(top), bottom: toPageY(bottom) });

  const { systems, noteById } = readSystems(svg);
  const bars = systems.flatMap((system) =>
    system.bars.map(({ id, left, right }) => ({
      index: parseBarId(id),
      left: toPageX(left),
      right: toPageX(right),
      ...toPageSpan(system),
    })),
  );
  const anchors = noteGroups.flatMap(({ quarter, ids, barIndex }): Anchor[] | Anchor => {
    const drawnNotes = ids.flatMap((id) => noteById.get(id) ?? []);
    if (drawnNotes[0])
      return { quarter, x: toPageX(Math.min(...drawnNotes.map(({ x }) => x))), ...toPageSpan(drawnNotes[0].system) };
    // If no note or rest is drawn at the start of a bar, use the bar's left edge. For example, the bar can be empty, or
    // a single sign can replace its notes.
    const drawnBar = bars.find(({ index }) => index === barIndex);
    return drawnBar ? { quarter, x: drawnBar.left, top: drawnBar.top, bottom: drawnBar.bottom } : [];
  });
  return { width, height, anchors, bars };
}

/** Reads the height of systems and the edges of bars from staff lines, and the places of notes from their heads. */
function readSystems(svg: string) {
  const systems: System[] = [];
  const noteById = new Map<string, { x: number; system: System }>();
  let system: System | undefined;
  let bar: System['bars'][number] | undefined;
  let noteId: string | undefined;
  let remainingLines = 0;
  for (const [, id = '', kind, x1, y1, x2, y2, x] of svg.matchAll(TOKEN)) {
    if (kind === 'system') systems.push((system = { top: Infinity, bottom: -Infinity, bars: [] }));
    else if (kind === 'measure') system?.bars.push((bar = { id, left: Infinity, right: -Infinity }));
    else if (kind === 'staff') remainingLines = 5;
    else if (kind) noteId = id;
    else if (x1 !== undefined) {
      if (!system || !bar || !remainingLines || y1 !== y2) continue;
      remainingLines--;
      system.top = Math.min(system.top, Number(y1));
      system.bottom = Math.max(system.bottom, Number(y1));
      bar.left = Math.min(bar.left, Number(x1));
      bar.right = Math.max(bar.right, Number(x2));
    } else if (noteId && system) {
      noteById.set(noteId, { x: Number(x), system });
      noteId = undefined;
    }
  }
  return { systems, noteById };
}
