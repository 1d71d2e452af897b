/**
 * The MusicXML that Verovio gets: written anew from what was read, so that it is the same whichever program made the
 * file, holds nothing but music, and calls notes and bars as we do.
 */

import { type Ending, endingsOf } from '../score/repeats';
import type { Score, WrittenPart } from '../score/score';
import type { WrittenBar } from '../score/writtenBars';
import { findChild, element, withoutElements, writeXml, type XmlElement } from '../score/xml';
import { formatBarId } from './barIds';
import { repairBeams } from './beams';
import { cleanNotes } from './cleanNotes';
import { getSharedKey, type NewKey, findKeyChanges } from './keySignatures';
import type { Layout } from './layout';
import { longRestsOf } from './longRests';
import { repairLyrics } from './lyrics';
import { groupMarksByBar, type PlacedMark, placeMarks } from './markPositions';
import { mergeDynamics, moveDynamicsToMarks } from './mergeDynamics';
import { replaceBarElements } from './replaceBarElements';
import { mergeSharedMarks } from './sharedMarks';
import { transposeBars } from './transposeBars';
import { createKeyTransposer } from './transposition';

const USUAL = [element('divisions', 1), element('clef', [element('sign', 'G'), element('line', 2)])];

interface CleanDocument {
  xml: string;
  /** MusicXML can't tell Verovio of these. */
  keysOfStaves: NewKey[];
}

/** What isn't drawn, or is written anew. */
const LEFT_OUT = new Set(['image', 'link', 'bookmark', 'tie', 'ending', 'midi-instrument', 'multiple-rest']);

/** What a layout shows of a score; `barCount` cuts it short. */
export function cleanDocument(
  score: Score,
  { visibleParts, transpose }: Pick<Layout, 'visibleParts' | 'transpose'>,
  barCount = score.barLengths.length,
): CleanDocument {
  const { root, info, barLengths } = score;
  const chosen = score.parts.filter((_, id) => visibleParts.includes(id));
  const shown = chosen.length ? chosen : score.parts;
  const newKey = createKeyTransposer(transpose, info);
  const parts = shown.map((part) => {
    const isMoved = transpose && !info.parts[score.parts.indexOf(part)]!.drum;
    return { ...part, bars: mendedNotes(isMoved ? transposeBars(part.bars, transpose, newKey) : part.bars) };
  });
  const hidden = score.parts.filter((part) => !shown.includes(part));
  const marksIn = ({ bars }: WrittenPart) => placeMarks(bars, barLengths);
  const marks = mergeSharedMarks(parts.map(marksIn), hidden.map(marksIn)).map((own, i) =>
    mergeDynamics(own, parts[i]!.bars),
  );
  const newKeys = findKeyChanges(parts).filter(({ bar }) => bar < barCount);
  const drawn: Drawn = {
    score,
    parts,
    barCount,
    endings: endingsOf(score),
    marks,
    newKeys: new Map(newKeys.map((key) => [key.bar, getSharedKey(key)])),
    longRests: longRestsOf(parts, new Set([...newKeys, ...marks.flat()].map(({ bar }) => bar))),
  };
  // Verovio keeps room for a heading. The texts of a printed title page stay out: they stand where its paper had room.
  const title = element('work', [element('work-title', info.title)]);
  const bodies = parts.map((_, i) => element('part', measuresOf(i, drawn), { id: `P${i}` }));
  const content = [title, partList(root, parts, score.parts), ...bodies];
  return {
    xml: writeXml(element('score-partwise', content, { version: '4.0' })),
    keysOfStaves: newKeys.filter((key) => !getSharedKey(key)),
  };
}

interface Drawn {
  score: Score;
  parts: WrittenPart[];
  barCount: number;
  endings: Ending[];
  /** By part. */
  marks: PlacedMark[][];
  /** By bar. */
  newKeys: Map<number, XmlElement | undefined>;
  longRests: Map<number, number>;
}

/** Their beams, verses and dynamics as Verovio needs them. */
function mendedNotes(written: WrittenBar[]): WrittenBar[] {
  const bars = moveDynamicsToMarks(written);
  const beamed = bars.map(replaceBarElements(repairBeams(bars)));
  return beamed.map(replaceBarElements(repairLyrics(beamed)));
}

function partList(root: XmlElement, parts: WrittenPart[], allParts: WrittenPart[]): XmlElement {
  // Who plays alone needs no name before each line.
  const isUnwanted = ({ name }: XmlElement) =>
    LEFT_OUT.has(name) || (parts.length === 1 && name.startsWith('part-abbr'));
  const entries = findChild(root, 'part-list')!.children.flatMap((entry) => {
    if (entry.name === 'part-group') return parts.length === allParts.length ? entry : [];
    const place = parts.findIndex(({ head }) => head === entry);
    return place < 0 ? [] : { ...withoutElements(entry, isUnwanted), attributes: { id: `P${place}` } };
  });
  return element('part-list', entries);
}

const MARKS = new Set(['direction', 'sound', 'harmony']);

function measuresOf(part: number, { score, parts, barCount, endings, marks, newKeys, longRests }: Drawn): XmlElement[] {
  const bars = parts[part]!.bars.slice(0, barCount);
  const notes = cleanNotes(bars, score);
  const marksAt = groupMarksByBar(marks[part]!, parts[part]!.bars);
  return bars.map(({ source }, index) => {
    const { own, arrived } = marksAt[index]!;
    const written = source.children.flatMap((inner) => {
      if (isEdge(inner)) return [];
      return MARKS.has(inner.name) ? (own.get(inner) ?? []) : (notes.get(inner) ?? inner);
    });
    const edges = part ? [] : edgesAt(index, score.parts);
    const isUnwanted = (inner: XmlElement) =>
      LEFT_OUT.has(inner.name) || (inner.name === 'key' && index > 0) || isNaturalChord(inner);
    const { children } = withoutElements(element('measure', [...arrived, ...written, ...edges]), isUnwanted);
    // Verovio asks the first part alone for a new key.
    const added = index ? [part ? undefined : newKeys.get(index)].filter((key) => !!key) : undefined;
    const content = withLongRest(withOpening(children, added), longRests.get(index));
    const brackets = part ? [] : bracketsAt(index, endings, barCount);
    const { number = String(index + 1), implicit } = parts[0]!.bars[index]!.source.attributes;
    return element('measure', [...content, ...brackets], { id: formatBarId(index), number, implicit });
  });
}

const isEdge = ({ name, attributes }: XmlElement) => name === 'barline' && attributes['location'] !== 'middle';

/** A bar's lines on both sides. Any part may carry them, shown or not, and Verovio reads those of the first one. */
function edgesAt(index: number, parts: WrittenPart[]): XmlElement[] {
  const edges = new Map<string, XmlElement>();
  for (const edge of parts.flatMap(({ bars }) => bars[index]!.source.children.filter(isEdge))) {
    const { location = 'right' } = edge.attributes;
    if (!edges.has(location) || (findChild(edge, 'repeat') && !findChild(edges.get(location), 'repeat')))
      edges.set(location, edge);
  }
  return [...edges.values()];
}

/** Verovio would print a natural sign behind the chord's name. */
const isNaturalChord = ({ name, text }: XmlElement) =>
  (name === 'root-alter' || name === 'bass-alter') && Number(text) === 0;

/** Verovio skips what stands between the sign for a rest of several bars and the rest itself. */
function withLongRest(content: readonly XmlElement[], count = 0): readonly XmlElement[] {
  if (!count) return content;
  const sign = element('attributes', [element('measure-style', [element('multiple-rest', count)])]);
  const firstNote = content.findIndex(({ name }) => name === 'note');
  return content.toSpliced(firstNote < 0 ? content.length : firstNote, 0, sign);
}

/** Verovio takes only one of several `<attributes>`, and a part has to begin with divisions and a clef. */
function withOpening(content: readonly XmlElement[], added = USUAL): readonly XmlElement[] {
  const firstNote = content.findIndex(({ name }) => name === 'note');
  const opening = content.slice(0, firstNote < 0 ? undefined : firstNote).filter(({ name }) => name === 'attributes');
  const given = opening.flatMap(({ children }) => children);
  const missing = added.filter((each) => !given.some(({ name }) => name === each.name));
  if (opening.length < 2 && !missing.length) return content;
  return [element('attributes', [...given, ...missing]), ...content.filter((inner) => !opening.includes(inner))];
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
