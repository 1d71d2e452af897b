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
import { getSharedKey, type WrittenKeyChange, findKeyChanges } from './keySignatures';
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
const DEFAULT_ATTRIBUTES = [
  createXmlElement('divisions', 1),
  createXmlElement('clef', [createXmlElement('sign', 'G'), createXmlElement('line', 2)]),
];

interface VerovioDocument {
  xml: string;
  /** Key changes that aren't the same in all staves. Verovio can't read them from MusicXML. */
  staffKeyChanges: WrittenKeyChange[];
}

/** Elements that are left out, because they aren't drawn or are generated again. */
const OMITTED_ELEMENTS = new Set(['image', 'link', 'bookmark', 'tie', 'ending', 'midi-instrument', 'multiple-rest']);

/** Generates the document for the parts and key of a layout. `barCount` limits it to the first bars. */
export function createVerovioDocument(
  score: Score,
  { visibleParts, transpose }: Pick<Layout, 'visibleParts' | 'transpose'>,
  barCount = score.barLengths.length,
): VerovioDocument {
  const { root, info, barLengths } = score;
  const selectedParts = score.parts.filter((_, id) => visibleParts.includes(id));
  const shownParts = selectedParts.length ? selectedParts : score.parts;
  const transposeKey = createKeyTransposer(transpose, info);
  const parts = shownParts.map((part) => {
    const shouldTranspose = transpose && !info.parts[score.parts.indexOf(part)]!.isDrum;
    return {
      ...part,
      bars: repairBars(shouldTranspose ? transposeBars(part.bars, transpose, transposeKey) : part.bars),
    };
  });
  const hiddenParts = score.parts.filter((part) => !shownParts.includes(part));
  const getPlacedMarks = ({ bars }: WrittenPart) => placeMarks(bars, barLengths);
  const marksByPart = mergeSharedMarks(parts.map(getPlacedMarks), hiddenParts.map(getPlacedMarks)).map((partMarks, i) =>
    mergeOverlappingDynamics(partMarks, parts[i]!.bars),
  );
  const keyChanges = findKeyChanges(parts).filter(({ barIndex }) => barIndex < barCount);
  const context: DocumentContext = {
    score,
    parts,
    barCount,
    endings: findEndings(score),
    marksByPart,
    newKeyByBar: new Map(keyChanges.map((change) => [change.barIndex, getSharedKey(change)])),
    restLengthByBar: findLongRests(
      parts,
      new Set([...keyChanges, ...marksByPart.flat()].map(({ barIndex }) => barIndex)),
    ),
  };
  // The title makes Verovio leave room for a heading. The file's credits are left out, because their positions only fit
  // the original paper.
  const titleElement = createXmlElement('work', [createXmlElement('work-title', info.title)]);
  const partElements = parts.map((_, i) => createXmlElement('part', createMeasures(i, context), { id: `P${i}` }));
  const content = [titleElement, createPartList(root, parts, score.parts), ...partElements];
  return {
    xml: serializeXml(createXmlElement('score-partwise', content, { version: '4.0' })),
    staffKeyChanges: keyChanges.filter((change) => !getSharedKey(change)),
  };
}

interface DocumentContext {
  score: Score;
  parts: WrittenPart[];
  barCount: number;
  endings: Ending[];
  marksByPart: PlacedMark[][];
  /** New keys by the index of the bar where they start. A value is undefined if the staves get different keys. */
  newKeyByBar: Map<number, XmlElement | undefined>;
  restLengthByBar: Map<number, number>;
}

/** Repairs beams, lyrics and dynamics for Verovio. */
function repairBars(originalBars: WrittenBar[]): WrittenBar[] {
  const bars = moveDynamicsToBars(originalBars);
  const barsWithFixedBeams = bars.map(replaceXmlInBar(findBeamCorrections(bars)));
  return barsWithFixedBeams.map(replaceXmlInBar(findLyricCorrections(barsWithFixedBeams)));
}

function createPartList(root: XmlElement, parts: WrittenPart[], allParts: WrittenPart[]): XmlElement {
  // A single part needs no short name before each line.
  const isUnwanted = ({ name }: XmlElement) =>
    OMITTED_ELEMENTS.has(name) || (parts.length === 1 && name.startsWith('part-abbr'));
  const entries = findChild(root, 'part-list')!.children.flatMap((entry) => {
    if (entry.name === 'part-group') return parts.length === allParts.length ? entry : [];
    const index = parts.findIndex(({ listEntry }) => listEntry === entry);
    return index < 0 ? [] : { ...withoutElements(entry, isUnwanted), attributes: { id: `P${index}` } };
  });
  return createXmlElement('part-list', entries);
}

const MARKS = new Set(['direction', 'sound', 'harmony']);

function createMeasures(
  partIndex: number,
  { score, parts, barCount, endings, marksByPart, newKeyByBar, restLengthByBar }: DocumentContext,
): XmlElement[] {
  const bars = parts[partIndex]!.bars.slice(0, barCount);
  const preparedNotes = prepareNotesForVerovio(bars, score);
  const marksByBar = groupMarksByBar(marksByPart[partIndex]!, parts[partIndex]!.bars);
  return bars.map(({ element }, index) => {
    const { replacements, addedMarks } = marksByBar[index]!;
    const elements = element.children.flatMap((child) => {
      if (isOuterBarLine(child)) return [];
      return MARKS.has(child.name) ? (replacements.get(child) ?? []) : (preparedNotes.get(child) ?? child);
    });
    const barLines = partIndex ? [] : findBarLines(index, score.parts);
    const isUnwanted = (child: XmlElement) =>
      OMITTED_ELEMENTS.has(child.name) || (child.name === 'key' && index > 0) || isNaturalChord(child);
    const { children } = withoutElements(
      createXmlElement('measure', [...addedMarks, ...elements, ...barLines]),
      isUnwanted,
    );
    // Verovio only reads key changes from the first part.
    const requiredAttributes = index
      ? [partIndex ? undefined : newKeyByBar.get(index)].filter((key) => !!key)
      : undefined;
    const content = withLongRest(mergeAttributes(children, requiredAttributes), restLengthByBar.get(index));
    const brackets = partIndex ? [] : createEndingBrackets(index, endings, barCount);
    const { number = String(index + 1), implicit } = parts[0]!.bars[index]!.element.attributes;
    return createXmlElement('measure', [...content, ...brackets], { id: formatBarId(index), number, implicit });
  });
}

const isOuterBarLine = ({ name, attributes }: XmlElement) => name === 'barline' && attributes['location'] !== 'middle';

/** Searches all parts, even hidden ones, for a bar's left and right bar line. Verovio only reads the first part's. */
function findBarLines(index: number, parts: WrittenPart[]): XmlElement[] {
  const barLineByLocation = new Map<string, XmlElement>();
  for (const barLine of parts.flatMap(({ bars }) => bars[index]!.element.children.filter(isOuterBarLine))) {
    const { location = 'right' } = barLine.attributes;
    if (
      !barLineByLocation.has(location) ||
      (findChild(barLine, 'repeat') && !findChild(barLineByLocation.get(location), 'repeat'))
    )
      barLineByLocation.set(location, barLine);
  }
  return [...barLineByLocation.values()];
}

/** Whether an element marks a chord's root or bass as natural. Verovio would print a natural sign for it. */
const isNaturalChord = ({ name, text }: XmlElement) =>
  (name === 'root-alter' || name === 'bass-alter') && Number(text) === 0;

/** Adds the sign for a rest of `count` bars right before its `<note>`. Verovio skips any elements in between. */
function withLongRest(content: readonly XmlElement[], count = 0): readonly XmlElement[] {
  if (!count) return content;
  const longRest = createXmlElement('attributes', [
    createXmlElement('measure-style', [createXmlElement('multiple-rest', count)]),
  ]);
  const firstNoteIndex = content.findIndex(({ name }) => name === 'note');
  return content.toSpliced(firstNoteIndex < 0 ? content.length : firstNoteIndex, 0, longRest);
}

/**
 * Merges all `<attributes>` elements before a bar's first note, because Verovio only reads one. Adds the
 * `requiredAttributes` that the bar lacks.
 */
function mergeAttributes(
  content: readonly XmlElement[],
  requiredAttributes = DEFAULT_ATTRIBUTES,
): readonly XmlElement[] {
  const firstNoteIndex = content.findIndex(({ name }) => name === 'note');
  const attributesElements = content
    .slice(0, firstNoteIndex < 0 ? undefined : firstNoteIndex)
    .filter(({ name }) => name === 'attributes');
  const existingAttributes = attributesElements.flatMap(({ children }) => children);
  const missingAttributes = requiredAttributes.filter(
    (attribute) => !existingAttributes.some(({ name }) => name === attribute.name),
  );
  if (attributesElements.length < 2 && !missingAttributes.length) return content;
  return [
    createXmlElement('attributes', [...existingAttributes, ...missingAttributes]),
    ...content.filter((child) => !attributesElements.includes(child)),
  ];
}

/**
 * Returns the signs in this bar for the start and end of an ending (1., 2. and so on). Both signs get the same numbers.
 * Otherwise, Verovio would drop the ending's bars.
 */
function createEndingBrackets(index: number, endings: Ending[], barCount: number): XmlElement[] {
  const ending = endings.find(({ firstBarIndex, lastBarIndex }) => firstBarIndex <= index && index <= lastBarIndex);
  if (!ending) return [];
  const { firstBarIndex, lastBarIndex, passes, label, isClosed } = ending;
  const createBracket = (location: string, type: string, text = '') =>
    createXmlElement('barline', [createXmlElement('ending', text, { number: passes.join(', '), type })], { location });
  return [
    ...(index === firstBarIndex ? [createBracket('left', 'start', label)] : []),
    ...(index === Math.min(lastBarIndex, barCount - 1)
      ? [createBracket('right', isClosed ? 'stop' : 'discontinue')]
      : []),
  ];
}
