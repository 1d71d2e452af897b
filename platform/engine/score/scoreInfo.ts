/** What a score says about itself. It is plain data, and all that the page gets to know of the document. */

import { findAll, findChild, getChildNumber, getChildText, type XmlElement } from './xml';

export interface ScorePart {
  partName: string;
  /** General MIDI, from 0. */
  program: number;
  drum: boolean;
  /** By a voice, or by whoever reads its words. */
  sung: boolean;
  /** Percent. */
  volume: number;
}

/** The time signature in force from a measure on. */
export interface Meter {
  measure: number;
  /** Quarters from one beat to the next: a dotted one in 6/8. */
  beat: number;
  /** Quarters of a full bar. */
  length: number;
  /** The signature's lower number. */
  type: number;
}

/** The key in force from a measure on, as it sounds: -7 (flats) to 7 (sharps). */
export interface KeyChange {
  measure: number;
  key: number;
  isMinor: boolean;
}

export interface ScoreInfo {
  title: string;
  subtitle: string;
  composer: string;
  arranger: string;
  /** The first one that sounds, -7 (flats) to 7 (sharps). */
  key: number;
  keyChanges: KeyChange[];
  /** All that are written in it, in whatever part and place. */
  keys: number[];
  meters: Meter[];
  parts: ScorePart[];
}

/** A part's entry in the list of parts, and its music. */
export interface ListedPart {
  head: XmlElement;
  measures: XmlElement[];
}

/** Programs of General MIDI. */
const VOICES = [52, 53, 54];

const COMMON_TIME: Meter = { measure: 0, beat: 1, length: 4, type: 4 };

export const meterAt = (meters: Meter[], measure: number) =>
  meters.findLast((meter) => meter.measure <= measure) ?? COMMON_TIME;

/** Found in the text, since the first page is drawn before the rest of a score is read. */
export const findKeySignatures = (xml: string) => [
  ...new Set(Array.from(xml.matchAll(/<fifths\s*>\s*(-?\d\d?)\b/g), ([, fifths]) => Number(fifths))),
];

export function readScoreInfo(root: XmlElement, listed: ListedPart[], keys: number[]): ScoreInfo {
  const creators = findAll(root, 'identification', 'creator');
  const creator = (type: string) => creators.find(({ attributes }) => attributes['type'] === type)?.text.trim() ?? '';
  const movement = getChildText(root, 'movement-title');
  const parts = listed.map(partOf);
  const keyChanges = soundingKeysOf(listed.find((_, id) => !parts[id]!.drum) ?? listed[0]!);
  return {
    title: getChildText(findChild(root, 'work'), 'work-title') || movement,
    subtitle: movement,
    composer: creator('composer'),
    arranger: creator('arranger'),
    key: keyChanges[0]?.key ?? 0,
    keyChanges,
    keys,
    meters: metersOf(listed[0]!),
    parts,
  };
}

function partOf({ head, measures }: ListedPart): ScorePart {
  const instruments = findAll(head, 'midi-instrument');
  const setting = (name: string) =>
    instruments.map((each) => getChildNumber(each, name)).find((value) => value !== undefined);
  const isUnpitched = (measure: XmlElement) => measure.children.some((note) => findChild(note, 'unpitched'));
  const isPitched = (measure: XmlElement) => measure.children.some((note) => findChild(note, 'pitch'));
  const program = within(1, 128, setting('midi-program') ?? 1) - 1;
  return {
    partName: getChildText(head, 'part-name'),
    program,
    // A singer's few spoken notes make no drummer.
    drum: setting('midi-channel') === 10 || (!measures.some(isPitched) && measures.some(isUnpitched)),
    sung:
      VOICES.includes(program) || measures.some((measure) => measure.children.some((note) => findChild(note, 'lyric'))),
    volume: within(0, 100, setting('volume') ?? 80),
  };
}

const within = (least: number, most: number, value: number) => Math.max(least, Math.min(most, value));

/** A transposing instrument is written in another key than it sounds. */
function soundingKeysOf({ measures }: ListedPart): KeyChange[] {
  let semitones = 0;
  return measures.flatMap((bar, measure) => {
    semitones = getChildNumber(findAll(bar, 'attributes', 'transpose')[0], 'chromatic') ?? semitones;
    const [signature] = findAll(bar, 'attributes', 'key');
    const written = getChildNumber(signature, 'fifths') ?? (measure ? undefined : 0);
    if (written === undefined) return [];
    const key = written + ((((semitones * 7) % 12) + 18) % 12) - 6;
    return {
      measure,
      key: within(-7, 7, Math.round(key > 7 ? key - 12 : key < -7 ? key + 12 : key)),
      isMinor: getChildText(signature, 'mode') === 'minor',
    };
  });
}

function metersOf({ measures }: ListedPart): Meter[] {
  return measures.flatMap((bar, measure) => {
    const [time] = findAll(bar, 'attributes', 'time');
    const types = findAll(time, 'beat-type').map(({ text }) => Number(text));
    // Beats may be a sum, "3+2", and several signatures may follow each other in one bar.
    const beats = findAll(time, 'beats').map(({ text }) =>
      text.split('+').reduce((sum, each) => sum + Number(each), 0),
    );
    // A bar of a billion beats would have the metronome count for ever: two digits are enough.
    const isSound = [...beats, ...types].every((value) => value >= 1 && value < 100);
    if (!beats.length || beats.length !== types.length || !isSound) return [];
    const type = Math.max(...types);
    const unit = 4 / type;
    const length = beats.reduce((sum, count, i) => sum + (count * 4) / types[i]!, 0);
    const inThrees = unit < 1 && length / unit > 3 && (length / unit) % 3 === 0;
    return { measure, beat: inThrees ? 3 * unit : unit, length, type };
  });
}
