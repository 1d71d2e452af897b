/**
 * Generates the MusicXML for Verovio from the parsed score. Notes and bars get our ids, missing signs are added, and
 * signs that Verovio would misread are corrected.
 */

import { type Ending, findEndings } from '../score/repeats';
import type { Score, WrittenPart } from '../score/score';
import type { WrittenBar } from '../score/writtenBars';
import { findChild, createXmlElement, withoutElements, serializeXml, type XmlElement } from '../score/xml';
import { formatBarId } from './barIds';
import { findBeamCorrections } from './beams';
import { getSharedKey, type NewKey, findKeyChanges } from './keySignatures';
import type { Layout } from './layout';
import { findLongRests } from './longRests';
import { findLyricCorrections } from './lyrics';
import { groupMarksByBar, type PlacedMark, placeMarks } from './markPositions';
import { mergeOverlappingDynamics, moveDynamicsToBars } from './mergeOverlappingDynamics';
import { prepareNotesForVerovio } from './prepareNotesForVerovio';
import { replaceXmlInBar } from './replaceXmlInBar';
import { mergeSharedMarks } from './sharedMarks';
import { transposeBars } from './transposeBars';
import { createKeyTransposer } from './transposition';

/** Attributes that Verovio needs at the start of a part. They are added if the file lacks them. */
const USUAL = [
  createXmlElement('divisions', 1),
  createXmlElement('clef', [createXmlElement('sign', 'G'), createXmlElement('line', 2)]),
];

interface CleanDocument {
  xml: string;
  /** Key changes that aren't the same in all staves. Verovio can't read them from MusicXML. */
  keysOfStaves: NewKey[];
}

/** Elements that are left out, because they aren't drawn or are generated again. */
const LEFT_OUT = new Set(['image', 'link', 'bookmark', 'tie', 'ending', 'midi-instrument', 'multiple-rest']);

/** Generates the document for the parts and key of a layout. `barCount` limits it to the first bars. */
export function createVerovioDocument(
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
    mergeOverlappingDynamics(own, parts[i]!.bars),
  );
  const newKeys = findKeyChanges(parts).filter(({ bar }) => bar < barCount);
  const drawn: Drawn = {
    score,
    parts,
    barCount,
    endings: findEndings(score),
    marks,
    newKeys: new Map(newKeys.map((key) => [key.bar, getSharedKey(key)])),
    longRests: findLongRests(parts, new Set([...newKeys, ...marks.flat()].map(({ bar }) => bar))),
  };
  // The title makes Verovio leave room for a heading. The file's credits are left out, because their positions only fit
  // the original paper.
  const title = createXmlElement('work', [createXmlElement('work-title', info.title)]);
  const bodies = parts.map((_, i) => createXmlElement('part', measuresOf(i, drawn), { id: `P${i}` }));
  const content = [title, partList(root, parts, score.parts), ...bodies];
  return {
    xml: serializeXml(createXmlElement('score-partwise', content, { version: '4.0' })),
    keysOfStaves: newKeys.filter((key) => !getSharedKey(key)),
  };
}

interface Drawn {
  score: Score;
  parts: WrittenPart[];
  barCount: number;
  endings: Ending[];
  /** One list for each part. */
  marks: PlacedMark[][];
  /** New keys by the index of the bar where they start. A value is undefined if the staves get different keys. */
  newKeys: Map<number, XmlElement | undefined>;
  longRests: Map<number, number>;
}

/** Repairs beams, lyrics and dynamics for Verovio. */
function mendedNotes(written: WrittenBar[]): WrittenBar[] {
  const bars = moveDynamicsToBars(written);
  const beamed = bars.map(replaceXmlInBar(findBeamCorrections(bars)));
  return beamed.map(replaceXmlInBar(findLyricCorrections(beamed)));
}

function partList(root: XmlElement, parts: WrittenPart[], allParts: WrittenPart[]): XmlElement {
  // A single part needs no short name before each line.
  const isUnwanted = ({ name }: XmlElement) =>
    LEFT_OUT.has(name) || (parts.length === 1 && name.startsWith('part-abbr'));
  const entries = findChild(root, 'part-list')!.children.flatMap((entry) => {
    if (entry.name === 'part-group') return parts.length === allParts.length ? entry : [];
    const place = parts.findIndex(({ head }) => head === entry);
    return place < 0 ? [] : { ...withoutElements(entry, isUnwanted), attributes: { id: `P${place}` } };
  });
  return createXmlElement('part-list', entries);
}

const MARKS = new Set(['direction', 'sound', 'harmony']);

function measuresOf(part: number, { score, parts, barCount, endings, marks, newKeys, longRests }: Drawn): XmlElement[] {
  const bars = parts[part]!.bars.slice(0, barCount);
  const notes = prepareNotesForVerovio(bars, score);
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
    const { children } = withoutElements(createXmlElement('measure', [...arrived, ...written, ...edges]), isUnwanted);
    // Verovio only reads key changes from the first part.
    const added = index ? [part ? undefined : newKeys.get(index)].filter((key) => !!key) : undefined;
    const content = withLongRest(withOpening(children, added), longRests.get(index));
    const brackets = part ? [] : bracketsAt(index, endings, barCount);
    const { number = String(index + 1), implicit } = parts[0]!.bars[index]!.source.attributes;
    return createXmlElement('measure', [...content, ...brackets], { id: formatBarId(index), number, implicit });
  });
}

const isEdge = ({ name, attributes }: XmlElement) => name === 'barline' && attributes['location'] !== 'middle';

/** Searches all parts, even hidden ones, for a bar's left and right bar line. Verovio only reads the first part's. */
function edgesAt(index: number, parts: WrittenPart[]): XmlElement[] {
  const edges = new Map<string, XmlElement>();
  for (const edge of parts.flatMap(({ bars }) => bars[index]!.source.children.filter(isEdge))) {
    const { location = 'right' } = edge.attributes;
    if (!edges.has(location) || (findChild(edge, 'repeat') && !findChild(edges.get(location), 'repeat')))
      edges.set(location, edge);
  }
  return [...edges.values()];
}

/** Whether an element marks a chord's root or bass as natural. Verovio would print a natural sign for it. */
const isNaturalChord = ({ name, text }: XmlElement) =>
  (name === 'root-alter' || name === 'bass-alter') && Number(text) === 0;

/** Adds the sign for a rest of `count` bars right before its `<note>`. Verovio skips any elements in between. */
function withLongRest(content: readonly XmlElement[], count = 0): readonly XmlElement[] {
  if (!count) return content;
  const sign = createXmlElement('attributes', [
    createXmlElement('measure-style', [createXmlElement('multiple-rest', count)]),
  ]);
  const firstNote = content.findIndex(({ name }) => name === 'note');
  return content.toSpliced(firstNote < 0 ? content.length : firstNote, 0, sign);
}

/**
 * Merges all `<attributes>` elements before a bar's first note, because Verovio only reads one. Adds the elements of
 * `added` that the bar lacks.
 */
function withOpening(content: readonly XmlElement[], added = USUAL): readonly XmlElement[] {
  const firstNote = content.findIndex(({ name }) => name === 'note');
  const opening = content.slice(0, firstNote < 0 ? undefined : firstNote).filter(({ name }) => name === 'attributes');
  const given = opening.flatMap(({ children }) => children);
  const missing = added.filter((each) => !given.some(({ name }) => name === each.name));
  if (opening.length < 2 && !missing.length) return content;
  return [
    createXmlElement('attributes', [...given, ...missing]),
    ...content.filter((inner) => !opening.includes(inner)),
  ];
}

/**
 * Returns the signs in this bar for the start and end of an ending (1., 2. and so on). Both signs get the same numbers.
 * Otherwise, Verovio would drop the ending's bars.
 */
function bracketsAt(index: number, endings: Ending[], barCount: number): XmlElement[] {
  const ending = endings.find(({ first, last }) => first <= index && index <= last);
  if (!ending) return [];
  const { first, last, passes, label, isClosed } = ending;
  const bracket = (location: string, type: string, text = '') =>
    createXmlElement('barline', [createXmlElement('ending', text, { number: passes.join(', '), type })], { location });
  return [
    ...(index === first ? [bracket('left', 'start', label)] : []),
    ...(index === Math.min(last, barCount - 1) ? [bracket('right', isClosed ? 'stop' : 'discontinue')] : []),
  ];
}
