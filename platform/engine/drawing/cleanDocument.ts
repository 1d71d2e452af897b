/**
 * The MusicXML that Verovio gets: written anew from what was read, so that it is the same whichever program made the
 * file, holds nothing but music, and calls notes and bars as we do.
 */

import { type Ending, endingsOf } from '../score/repeats';
import type { Score, WrittenPart } from '../score/score';
import { meterAt } from '../score/scoreInfo';
import { tiesOf } from '../score/ties';
import type { WrittenBar, WrittenNote } from '../score/writtenBars';
import { all, child, element, numberIn, without, writeXml, type XmlElement } from '../score/xml';
import { missingAccidentals } from './accidentals';
import { placedMarks } from './markPlaces';
import { withMore, withValues } from './noteValues';

const barId = (index: number) => `bar${index}`;
export const barIndex = (id: string) => Number(id.slice('bar'.length));

/** What isn't drawn, or is written anew. */
const LEFT_OUT = new Set(['image', 'link', 'bookmark', 'tie', 'ending', 'midi-instrument']);

/** `visibleParts` are ids of parts, none meaning all; `barCount` cuts the score short. */
export function cleanDocument(score: Score, visibleParts: number[], barCount = score.barLengths.length): string {
  const { root, info } = score;
  const chosen = score.parts.filter((_, id) => visibleParts.includes(id));
  const parts = chosen.length ? chosen : score.parts;
  const drawn = { score, parts, barCount, endings: endingsOf(score) };
  // Verovio keeps room for a heading. The texts of a printed title page stay out: they stand where its paper had room.
  const title = element('work', [element('work-title', info.title)]);
  const bodies = parts.map((part, i) => element('part', measuresOf(part, drawn), { id: `P${i}` }));
  return writeXml(
    element('score-partwise', [title, partList(root, parts, score.parts), ...bodies], { version: '4.0' }),
  );
}

interface Drawn {
  score: Score;
  parts: WrittenPart[];
  barCount: number;
  endings: Ending[];
}

function partList(root: XmlElement, parts: WrittenPart[], allParts: WrittenPart[]): XmlElement {
  // Who plays alone needs no name before each line.
  const isUnwanted = ({ name }: XmlElement) =>
    LEFT_OUT.has(name) || (parts.length === 1 && name.startsWith('part-abbr'));
  const entries = child(root, 'part-list')!.children.flatMap((entry) => {
    if (entry.name === 'part-group') return parts.length === allParts.length ? entry : [];
    const place = parts.findIndex(({ head }) => head === entry);
    return place < 0 ? [] : { ...without(entry, isUnwanted), attributes: { id: `P${place}` } };
  });
  return element('part-list', entries);
}

function measuresOf(part: WrittenPart, drawn: Drawn): XmlElement[] {
  const { score, parts, barCount, endings } = drawn;
  const bars = part.bars.slice(0, barCount);
  const ties = drawnTies(bars, score.barLengths);
  const accidentals = missingAccidentals(bars);
  const marks = placedMarks(part.bars, score.barLengths);
  return bars.map((bar, index) => {
    const length = score.barLengths[index]!;
    const isFull = length >= meterAt(score.info.meters, index).length;
    const { own: replaced, arrived } = marks[index]!;
    for (const [note, source] of withValues(bar.notes, isFull ? length : Infinity)) {
      const accidental = accidentals.get(note);
      replaced.set(note.source, [cleanNote(note, accidental ? withMore(source, accidental) : source, ties)]);
    }

    const isUnwanted = (inner: XmlElement) =>
      LEFT_OUT.has(inner.name) || (inner.name === 'multiple-rest' && !isRestOfAll(parts, index, inner));
    const content = [...arrived, ...bar.source.children.flatMap((inner) => replaced.get(inner) ?? inner)];
    const { children } = without(element('measure', index ? content : withOpening(content)), isUnwanted);
    const { number = String(index + 1), implicit } = parts[0]!.bars[index]!.source.attributes;
    const brackets = part === parts[0] ? bracketsAt(index, endings, barCount) : [];
    return element('measure', [...children, ...brackets], { id: barId(index), number, implicit });
  });
}

/** The kinds of `<tied>` that each note gets. */
function drawnTies(bars: WrittenBar[], barLengths: number[]): Map<string, string[]> {
  let start = 0;
  const notes = bars.flatMap((bar, i) => {
    const placed = bar.notes.map((note) => ({ ...note, quarter: start + note.quarter }));
    start += barLengths[i]!;
    return placed.sort((a, b) => a.quarter - b.quarter);
  });
  const types = new Map<string, string[]>();
  for (const [to, from] of tiesOf(notes)) {
    types.set(to.id, ['stop']);
    types.set(from.id, [...(types.get(from.id) ?? []), 'start']);
  }
  return types;
}

function cleanNote(
  { id, startsTie, endsTie }: WrittenNote,
  source: XmlElement,
  ties: Map<string, string[]>,
): XmlElement {
  const note = { ...source, attributes: { ...source.attributes, id } };
  const types = ties.get(id) ?? [];
  if (!startsTie && !endsTie && !types.length) return note;
  const written = all(note, 'notations', 'tied');
  const tied = types.map(
    (type) => written.find(({ attributes }) => attributes['type'] === type) ?? element('tied', [], { type }),
  );
  return withMore(
    without(note, ({ name }) => name === 'tied'),
    element('notations', tied),
  );
}

/** A part has to begin with divisions and a clef. */
function withOpening(content: XmlElement[]): XmlElement[] {
  const firstNote = content.findIndex(({ name }) => name === 'note');
  const opening = content.slice(0, firstNote < 0 ? undefined : firstNote).filter(({ name }) => name === 'attributes');
  const given = opening.flatMap(({ children }) => children);
  const usual = [element('divisions', 1), element('clef', [element('sign', 'G'), element('line', 2)])];
  const missing = usual.filter((each) => !given.some(({ name }) => name === each.name));
  return [element('attributes', [...given, ...missing]), ...content.filter((inner) => !opening.includes(inner))];
}

/** Verovio draws a rest of several bars in place of those bars, in all parts. */
function isRestOfAll(parts: WrittenPart[], first: number, rest: XmlElement): boolean {
  const count = numberIn(rest.text) ?? 0;
  return parts.every(({ bars }) => {
    const [own] = all(bars[first]!.source, 'attributes', 'measure-style', 'multiple-rest');
    const covered = bars.slice(first, first + count);
    const isSilent = covered.every(({ notes }) => notes.every(({ pitch }) => pitch === undefined));
    return numberIn(own?.text) === count && covered.length === count && isSilent;
  });
}

/** Verovio loses the bars of an ending that isn't closed under the number that it began with. */
function bracketsAt(index: number, endings: Ending[], barCount: number): XmlElement[] {
  const ending = endings.find(({ first, last }) => first <= index && index <= last);
  if (!ending) return [];
  const { first, last, passes, label, isClosed } = ending;
  const bracket = (location: string, type: string, text = '') =>
    element('barline', [element('ending', text, { number: passes.join(', '), type })], { location });
  return [
    ...(index === first ? [bracket('left', 'start', label)] : []),
    ...(index === Math.min(last, barCount - 1) ? [bracket('right', isClosed ? 'stop' : 'discontinue')] : []),
  ];
}
