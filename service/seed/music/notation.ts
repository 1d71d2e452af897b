/** Reads a piece from its text; README.md explains the notation. */

import { type Harmony, readHarmonies } from './chords';
import { type Instrument, instrument, isInstrument } from './instruments';
import { throwError, type Pitch, readKey, readPitch } from './pitch';

/** Length of a quarter note. All lengths are in the same units. */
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
  /** Empty for a rest. */
  pitches: Pitch[];
  isHidden?: boolean;
  /** Start within the bar, in the same units as `length`. */
  at: number;
  length: number;
  type: string;
  isDotted: boolean;
  isTriplet: boolean;
  /** Ties, slurs, articulations and ornaments, in the notation of README.md. */
  marks: string;
  /** What is written before the note, such as dynamics, tempo, clefs and chord names. */
  directions: string[];
  lyrics: (Syllable | undefined)[];
};
/** A voice, as a list of notes for each bar. */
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
  /** Style of the accompaniment: a key of `figures` in `accompany.ts`. */
  feel: string;
  fifths: number;
  beats: number;
  beatType: number;
  barLength: number;
  tempo?: Tempo;
  bars: Bar[];
  parts: Part[];
  /** The chords of each bar, if the text has any. */
  harmonies?: Harmony[][];
};

export const getTotalLength = (notes: Note[]) => notes.reduce((sum, { length }) => sum + length, 0);

export function readPiece(text: string): Piece {
  const { fields, partLines, voices } = readLines(text);
  const field = (name: string) => fields.get(name) ?? throwError(`The field "${name}" is missing`);
  const [beats = 0, beatType = 0] = field('time').split('/').map(Number);
  const { fifths } = readKey(field('key'));
  const staves = partLines.map(({ staff }) => staff.split(' ').map((names) => names.split('+')));
  const leader = voices.get(staves[0]?.[0]?.[0] ?? '') ?? throwError('The piece has no parts');
  const bars = readBars(leader, fifths);
  const barLength = (QUARTER * 4 * beats) / beatType;

  const readVoice = (name: string) => {
    const texts = splitBars(voices.get(name) ?? throwError(`Voice ${name} is missing`)).map((bar) => bar.text);
    if (texts.length !== bars.length) throwError(`Voice ${name} has ${texts.length} bars instead of ${bars.length}`);
    const verses = [1, 2, 3].map((verse) => voices.get(`${name}.${verse}`));
    return withLyrics(readNotes(texts, bars), verses);
  };
  const parts = partLines.map(({ name }, i) => ({
    ...(isInstrument(name) ? instrument(name) : throwError(`Unknown instrument: ${name}`)),
    staves: staves[i]!.map((staff) => staff.map(readVoice)),
  }));
  const chords = voices.get('H');
  const lengths = parts[0]!.staves[0]![0]!.map(getTotalLength);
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

/** Adds numbers to parts with the same name: "Violin 1", "Violin 2". */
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
    else if (line.trim()) throwError(`Can't read this line: ${line}`);
  }
  return { fields, voices, partLines };
}

function readTempo(text: string): Tempo {
  const [, words = '', letter = '', dot, count] =
    /^(.*?) ?([hqe])(\.?)=(\d+)$/.exec(text) ?? throwError(`Invalid tempo: ${text}`);
  const [unit, units] = LENGTHS[letter]!;
  const perMinute = Number(count);
  return { words, unit, isDotted: Boolean(dot), perMinute, quarters: (perMinute * units * (dot ? 1.5 : 1)) / QUARTER };
}

type BarText = { text: string; before: string; after: string };

/** Splits the text of a voice into bars, each with the barlines before and after it. */
function splitBars(text: string): BarText[] {
  const bars: BarText[] = [];
  let before = '';
  for (const [, content = '', sign = ''] of text.matchAll(/([^|]*?)(:?\|[|:]?|$)/g)) {
    const last = bars.at(-1);
    if (content.trim()) {
      const isAgain = content.trim() === '%'; // repeats the previous bar, but not signs such as !mf
      bars.push({ text: isAgain && last ? last.text.replace(/!\S+ /g, '') : content.trim(), before, after: sign });
      before = '';
    } else if (last) last.after += sign;
    if (sign.endsWith('|:')) before = sign;
  }
  return bars;
}

/** Reads repeats, endings and keys. They are written in the first voice and apply to all. */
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

/** Creates a note or a rest. `length` uses the notation of README.md, such as "q." for a dotted quarter. */
export function makeNote(pitches: Pitch[], length: string, at: number, marks = '', directions: string[] = []): Note {
  const [type, units] = LENGTHS[length.charAt(0)] ?? throwError(`Invalid length: ${length}`);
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
  let length = 'q'; // a note without a length has that of the previous note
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
        throwError(`Invalid note "${token}" in this bar: ${text}`);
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
    if (directions.length) throwError(`${directions.join()} must come before a note in this bar: ${text}`);
    return notes;
  });
}

/** Adds lyrics such as "A-maz-ing grace", one syllable per note. "_" extends the previous one. Skips tied notes. */
function withLyrics(voice: Voice, verses: (string | undefined)[]): Voice {
  verses.forEach((verse, i) => {
    if (!verse) return;
    const syllables = verse.trim().split(/\s+/).flatMap(splitWord);
    let isTied = false;
    for (const note of voice.flat()) {
      if (!note.pitches.length) continue;
      if (!isTied) {
        const syllable = syllables.shift() ?? throwError(`Verse ${i + 1} has too few syllables`);
        if (syllable.text !== '_') note.lyrics[i] = syllable;
      }
      isTied = note.marks.includes('~');
    }
    if (syllables.length) throwError(`Verse ${i + 1} has ${syllables.length} syllables too many`);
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
