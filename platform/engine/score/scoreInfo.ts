/** Reads the title, parts, keys and time signatures of a score as plain data, which the worker sends to the page. */

import { findAllAtPath, findChild, getChildNumber, getChildText, type XmlElement } from './xml';

export interface ScorePart {
  partName: string;
  /** General MIDI program, from 0. */
  program: number;
  isDrum: boolean;
  /** Whether the part is for a voice or has lyrics. */
  isSung: boolean;
  /** In percent. */
  volume: number;
}

/** A time signature, which applies from `barIndex` on. */
export interface Meter {
  barIndex: number;
  /** Length of a beat in quarters, such as 1.5 in 6/8. */
  beatLength: number;
  /** Length of a full bar in quarters. */
  length: number;
  /** Lower number of the time signature. */
  beatType: number;
}

/** The sounding key from `barIndex` on: -7 is seven flats, 7 is seven sharps. */
export interface KeyChange {
  barIndex: number;
  key: number;
  isMinor: boolean;
}

export interface ScoreInfo {
  title: string;
  subtitle: string;
  composer: string;
  arranger: string;
  /** The sounding key at the start of the score: -7 is seven flats, 7 is seven sharps. */
  key: number;
  keyChanges: KeyChange[];
  /** All key signatures that are written anywhere in the score. */
  keys: number[];
  meters: Meter[];
  parts: ScorePart[];
}

/** A part's entry in the part list, and its music. */
export interface ListedPart {
  listEntry: XmlElement;
  measures: XmlElement[];
}

/** General MIDI programs for voices, from 0. */
const VOICES = [52, 53, 54];

const COMMON_TIME: Meter = { barIndex: 0, beatLength: 1, length: 4, beatType: 4 };

export const getMeterAt = (meters: Meter[], barIndex: number) =>
  meters.findLast((meter) => meter.barIndex <= barIndex) ?? COMMON_TIME;

/** Searches the text, because the first page is drawn before the rest of the score is parsed. */
export const findKeySignatures = (xml: string) => [
  ...new Set(Array.from(xml.matchAll(/<fifths\s*>\s*(-?\d\d?)\b/g), ([, fifths]) => Number(fifths))),
];

export function readScoreInfo(root: XmlElement, listedParts: ListedPart[], keys: number[]): ScoreInfo {
  const creators = findAllAtPath(root, 'identification', 'creator');
  const getCreator = (type: string) =>
    creators.find(({ attributes }) => attributes['type'] === type)?.text.trim() ?? '';
  const movementTitle = getChildText(root, 'movement-title');
  const parts = listedParts.map(readPart);
  const keyChanges = getSoundingKeys(listedParts.find((_, id) => !parts[id]!.isDrum) ?? listedParts[0]!);
  return {
    title: getChildText(findChild(root, 'work'), 'work-title') || movementTitle,
    subtitle: movementTitle,
    composer: getCreator('composer'),
    arranger: getCreator('arranger'),
    key: keyChanges[0]?.key ?? 0,
    keyChanges,
    keys,
    meters: readMeters(listedParts[0]!),
    parts,
  };
}

function readPart({ listEntry, measures }: ListedPart): ScorePart {
  const instruments = findAllAtPath(listEntry, 'midi-instrument');
  const getSetting = (name: string) =>
    instruments.map((instrument) => getChildNumber(instrument, name)).find((value) => value !== undefined);
  const hasUnpitchedNote = (measure: XmlElement) => measure.children.some((note) => findChild(note, 'unpitched'));
  const hasPitchedNote = (measure: XmlElement) => measure.children.some((note) => findChild(note, 'pitch'));
  const program = clamp(1, 128, getSetting('midi-program') ?? 1) - 1;
  return {
    partName: getChildText(listEntry, 'part-name'),
    program,
    // A part with both pitched and unpitched notes isn't a drum part: a singer can have some spoken notes.
    isDrum: getSetting('midi-channel') === 10 || (!measures.some(hasPitchedNote) && measures.some(hasUnpitchedNote)),
    isSung:
      VOICES.includes(program) || measures.some((measure) => measure.children.some((note) => findChild(note, 'lyric'))),
    volume: clamp(0, 100, getSetting('volume') ?? 80),
  };
}

const clamp = (min: number, max: number, value: number) => Math.max(min, Math.min(max, value));

/** Returns the keys as they sound. For transposing instruments, they differ from the written ones. */
function getSoundingKeys({ measures }: ListedPart): KeyChange[] {
  let transposition = 0;
  return measures.flatMap((bar, barIndex) => {
    transposition = getChildNumber(findAllAtPath(bar, 'attributes', 'transpose')[0], 'chromatic') ?? transposition;
    const [signature] = findAllAtPath(bar, 'attributes', 'key');
    const writtenKey = getChildNumber(signature, 'fifths') ?? (barIndex ? undefined : 0);
    if (writtenKey === undefined) return [];
    const key = writtenKey + ((((transposition * 7) % 12) + 18) % 12) - 6;
    return {
      barIndex,
      key: clamp(-7, 7, Math.round(key > 7 ? key - 12 : key < -7 ? key + 12 : key)),
      isMinor: getChildText(signature, 'mode') === 'minor',
    };
  });
}

function readMeters({ measures }: ListedPart): Meter[] {
  return measures.flatMap((bar, barIndex) => {
    const [time] = findAllAtPath(bar, 'attributes', 'time');
    const beatTypes = findAllAtPath(time, 'beat-type').map(({ text }) => Number(text));
    // Beats can be a sum, such as "3+2", and a time signature can combine several, such as 3/4 + 2/8.
    const beatCounts = findAllAtPath(time, 'beats').map(({ text }) =>
      text.split('+').reduce((sum, term) => sum + Number(term), 0),
    );
    // Ignore numbers over 99: with a billion beats per bar, the metronome would count forever.
    const isValid = [...beatCounts, ...beatTypes].every((value) => value >= 1 && value < 100);
    if (!beatCounts.length || beatCounts.length !== beatTypes.length || !isValid) return [];
    const beatType = Math.max(...beatTypes);
    const unitLength = 4 / beatType;
    const length = beatCounts.reduce((sum, count, i) => sum + (count * 4) / beatTypes[i]!, 0);
    const isCompound = unitLength < 1 && length / unitLength > 3 && (length / unitLength) % 3 === 0;
    return { barIndex, beatLength: isCompound ? 3 * unitLength : unitLength, length, beatType };
  });
}
