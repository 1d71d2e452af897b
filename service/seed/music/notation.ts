/** Reads a piece from its text; README.md explains the notation. */

import { type Harmony, readHarmonies } from './chords';
import { type Instrument, instrument, isInstrument } from './instruments';
import { throwError, type Pitch, readKey, readPitch } from './pitch';

/** Lengths are counted in parts of a quarter. */
export const QUARTER = 24;
const LENGTHS: Record<string, [type: string, units: number]> = {
  w: ['whole', 96],
  h: ['half', 48],
  q: ['quarter', 24],
  e: ['eighth', 12],
  s: ['16th', 6],
  z: ['32nd', 3],
  t: ['eighth', 8],
};

type Syllable = { text: string; place: 'single' | 'begin' | 'middle' | 'end' };
export type Note = {
  /** None: a rest. */
  pitches: Pitch[];
  isHidden?: boolean;
  /** From the start of the bar. */
  at: number;
  length: number;
  type: string;
  isDotted: boolean;
  isTriplet: boolean;
  /** Signs at the note, as in the text. */
  marks: string;
  /** What stands above or below, in front of it. */
  directions: string[];
  lyrics: (Syllable | undefined)[];
};
/** Bar by bar. */
export type Voice = Note[][];
export type Bar = {
  fifths: number;
  startRepeat: boolean;
  endRepeat: boolean;
  isDouble: boolean;
  ending?: string;
  endingStarts: boolean;
  endingStops: boolean;
};
export type Part = Instrument & { staves: Voice[][] };
export type Tempo = { words: string; unit: string; isDotted: boolean; perMinute: number; quarters: number };
export type Piece = {
  title: string;
  composer: string;
  genre: string;
  key: string;
  difficulty: number;
  description: string;
  /** How to accompany it. */
  feel: string;
  fifths: number;
  beats: number;
  beatType: number;
  barLength: number;
  tempo?: Tempo;
  bars: Bar[];
  parts: Part[];
  /** The chords of every bar; absent when nobody wrote them down. */
  harmonies?: Harmony[][];
};

export const lengthOf = (notes: Note[]) => notes.reduce((sum, { length }) => sum + length, 0);

export function readPiece(text: string): Piece {
  const { fields, partLines, voices } = readLines(text);
  const field = (name: string) => fields.get(name) ?? throwError(`no ${name}`);
  const [beats = 0, beatType = 0] = field('time').split('/').map(Number);
  const { fifths } = readKey(field('key'));
  const staves = partLines.map(({ staff }) => staff.split(' ').map((names) => names.split('+')));
  const leader = voices.get(staves[0]?.[0]?.[0] ?? '') ?? throwError('no parts');
  const bars = readBars(leader, fifths);
  const barLength = (QUARTER * 4 * beats) / beatType;

  const readVoice = (name: string) => {
    const texts = splitBars(voices.get(name) ?? throwError(`no voice ${name}`)).map((bar) => bar.text);
    if (texts.length !== bars.length) throwError(`${name} has ${texts.length} bars, not ${bars.length}`);
    const verses = [1, 2, 3].map((verse) => voices.get(`${name}.${verse}`));
    return withLyrics(readNotes(texts, bars), verses);
  };
  const parts = partLines.map(({ name }, i) => ({
    ...(isInstrument(name) ? instrument(name) : throwError(`no such instrument: ${name}`)),
    staves: staves[i]!.map((staff) => staff.map(readVoice)),
  }));
  const chords = voices.get('H');
  const lengths = parts[0]!.staves[0]![0]!.map(lengthOf);
  return {
    title: field('title'),
    composer: field('composer'),
    genre: field('genre'),
    key: field('key'),
    difficulty: Number(field('difficulty')),
    description: field('description'),
    feel: fields.get('feel') ?? 'song',
    fifths,
    beats,
    beatType,
    barLength,
    tempo: readTempo(field('tempo')),
    bars,
    parts: numberDuplicateParts(parts),
    ...(chords && { harmonies: readHarmonies(chords, lengths, beatType) }),
  };
}

/** "Violin 1", "Violin 2". */
export function numberDuplicateParts(parts: Part[]): Part[] {
  return parts.map((part, i) => {
    const isSame = ({ name }: Part) => name === part.name;
    if (!part.name || parts.filter(isSame).length === 1) return part;
    const number = parts.slice(0, i + 1).filter(isSame).length;
    return { ...part, name: `${part.name} ${number}`, short: `${part.short} ${number}` };
  });
}

function readLines(text: string) {
  const fields = new Map<string, string>();
  const voices = new Map<string, string>();
  const partLines: { name: string; staff: string }[] = [];
  for (const line of text.split('\n')) {
    const [, name = '', value = ''] = /^([\w.]+): *(.*)$/.exec(line) ?? [];
    if (name === 'part') {
      const [instrumentName = '', staff = ''] = value.split(' = ');
      partLines.push({ name: instrumentName, staff });
    } else if (/^[A-Z]/.test(name)) voices.set(name, `${voices.get(name) ?? ''} ${value}`);
    else if (name) fields.set(name, value);
    else if (line.trim()) throwError(`not understood: ${line}`);
  }
  return { fields, voices, partLines };
}

function readTempo(text: string): Tempo {
  const [, words = '', letter = '', dot, count] =
    /^(.*?) ?([hqe])(\.?)=(\d+)$/.exec(text) ?? throwError(`not a tempo: ${text}`);
  const [unit, units] = LENGTHS[letter]!;
  const perMinute = Number(count);
  return { words, unit, isDotted: Boolean(dot), perMinute, quarters: (perMinute * units * (dot ? 1.5 : 1)) / QUARTER };
}

type BarText = { text: string; before: string; after: string };

/** The text of every bar and the signs at its ends. */
function splitBars(text: string): BarText[] {
  const bars: BarText[] = [];
  let before = '';
  for (const [, content = '', sign = ''] of text.matchAll(/([^|]*?)(:?\|[|:]?|$)/g)) {
    const last = bars.at(-1);
    if (content.trim()) {
      const isAgain = content.trim() === '%'; // the notes of the bar before, without what stands around them
      bars.push({ text: isAgain && last ? last.text.replace(/!\S+ /g, '') : content.trim(), before, after: sign });
      before = '';
    } else if (last) last.after += sign;
    if (sign.endsWith('|:')) before = sign;
  }
  return bars;
}

/** Repeats, endings and keys stand in the first voice and hold for all. */
function readBars(text: string, keyAtStart: number): Bar[] {
  let fifths = keyAtStart;
  let ending: string | undefined;
  return splitBars(text).map(({ text: content, before, after }, n, all) => {
    const key = /!key=(\S+)/.exec(content)?.[1];
    if (key) ({ fifths } = readKey(key.replace('_', ' ')));
    const begins = /^(\d)\. /.exec(content)?.[1];
    ending = begins ?? ending;
    const bar: Bar = {
      fifths,
      startRepeat: before.endsWith('|:'),
      endRepeat: after.startsWith(':|'),
      isDouble: /^\|\|(?!:)/.test(after),
      ending,
      endingStarts: Boolean(begins),
      endingStops: Boolean(ending) && (after !== '|' || n === all.length - 1),
    };
    if (bar.endingStops) ending = undefined;
    return bar;
  });
}

/** A note of a written length: "q.", "t". */
export function makeNote(pitches: Pitch[], length: string, at: number, marks = '', directions: string[] = []): Note {
  const [type, units] = LENGTHS[length.charAt(0)] ?? throwError(`not a length: ${length}`);
  const isDotted = length.endsWith('.');
  return {
    pitches,
    at,
    length: isDotted ? units * 1.5 : units,
    type,
    isDotted,
    isTriplet: length.startsWith('t'),
    marks,
    directions,
    lyrics: [],
  };
}

function readNotes(texts: string[], bars: Bar[]): Voice {
  let length = 'q'; // a note without a length takes the last one
  return texts.map((text, bar) => {
    let at = 0;
    let directions: string[] = [];
    const notes: Note[] = [];
    for (const [token] of text.matchAll(/\[[^\]]+\]\S*|\S+/g)) {
      if (/^\d\.$/.test(token) || token.startsWith('!key=')) continue;
      if (/^[!"]/.test(token)) {
        directions.push(token);
        continue;
      }
      const [, names = '', newLength, marks] =
        /^(\[[^\]]+\]|[rx]|[A-G][#bn]?\d)([whqeszt]\.?)?([-~()'>@+,]*)$/.exec(token) ??
        throwError(`not a note: ${token} in ${text}`);
      length = newLength ?? length;
      const isRest = /^[rx]/.test(names);
      const pitches = isRest ? [] : names.replace(/[[\]]/g, '').split(' ');
      const note = makeNote(
        pitches.map((name) => readPitch(name, bars[bar]!.fifths)),
        length,
        at,
        marks,
        directions,
      );
      notes.push(names === 'x' ? { ...note, isHidden: true } : note);
      at += note.length;
      directions = [];
    }
    if (directions.length) throwError(`${directions.join()} stands behind the last note: ${text}`);
    return notes;
  });
}

/** "A-maz-ing grace": one syllable a note; "_" holds the last one. A tied note has none of its own. */
function withLyrics(voice: Voice, verses: (string | undefined)[]): Voice {
  verses.forEach((verse, i) => {
    if (!verse) return;
    const syllables = verse.trim().split(/\s+/).flatMap(splitWord);
    let isTied = false;
    for (const note of voice.flat()) {
      if (!note.pitches.length) continue;
      if (!isTied) {
        const syllable = syllables.shift() ?? throwError(`verse ${i + 1} is too short`);
        if (syllable.text !== '_') note.lyrics[i] = syllable;
      }
      isTied = note.marks.includes('~');
    }
    if (syllables.length) throwError(`verse ${i + 1} is too long by ${syllables.length}`);
  });
  return voice;
}

function splitWord(word: string): Syllable[] {
  const texts = word.split('-');
  const placeOf = (n: number) => {
    if (texts.length === 1) return 'single';
    if (n === 0) return 'begin';
    return n === texts.length - 1 ? 'end' : 'middle';
  };
  return texts.map((text, n) => ({ text: text.replaceAll('*', ' '), place: placeOf(n) }));
}
