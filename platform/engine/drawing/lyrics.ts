/**
 * Lyrics with a line for each verse. Verovio knows verses by plain numbers alone: those with other names would stand on
 * top of each other, and so would those of two voices on one staff.
 */

import type { WrittenBar, WrittenNote } from '../score/writtenBars';
import { findAll, getChildText, type XmlElement } from '../score/xml';

/** The notes of a part whose lyrics have to be told in another way, and how. */
export function repairLyrics(bars: WrittenBar[]): Map<XmlElement, XmlElement> {
  const sung = bars.map(({ notes }) => notes.filter(({ source }) => source.children.some(isLyric)));
  const repeated = new Set(sung.flatMap(repeatedIn));
  const lines = linesOf(sung.flat().filter((note) => !repeated.has(note)));
  const mended = new Map<XmlElement, XmlElement>();
  for (const note of sung.flat()) {
    if (repeated.has(note)) mended.set(note.source, withoutLyrics(note.source));
    else if (lines) mended.set(note.source, withLines(note, lines));
  }
  return mended;
}

/** Quarters: no bar holds more. */
const LONGEST_BAR = 1024;

const isLyric = ({ name }: XmlElement) => name === 'lyric';

/** The notes of a voice that sings all through a bar what another one on its staff sings with it: that is told once. */
function repeatedIn(notes: WrittenNote[]): WrittenNote[] {
  const voices = new Map<string, WrittenNote[]>();
  for (const note of notes) {
    const voice = `${note.staff} ${note.voice}`;
    voices.set(voice, [...(voices.get(voice) ?? []), note]);
  }
  const known = new Set<string>();
  return [...voices.values()].flatMap((voice) => {
    const words = voice.map(wordsOf);
    if (words.every((each) => known.has(each))) return voice;
    words.forEach((each) => known.add(each));
    return [];
  });
}

const wordsOf = ({ source, staff, quarter }: WrittenNote) =>
  [staff, quarter.toFixed(3), ...findAll(source, 'lyric').map((lyric) => getChildText(lyric, 'text'))].join(' ');

/**
 * In the order in which they appear on each staff; a verse that begins when another is over takes its line. Nothing when
 * the file has numbered them well.
 */
function linesOf(notes: WrittenNote[]): Map<string, number> | undefined {
  const verses = new Map<string, Verse>();
  for (const note of notes) {
    const place = note.bar + note.quarter / LONGEST_BAR;
    for (const name of verseNames(note)) {
      const { first, last } = verses.get(name) ?? { first: place, last: place };
      verses.set(name, { staff: note.staff, first: Math.min(first, place), last: Math.max(last, place) });
    }
  }
  const lines = new Map<string, number>();
  for (const [name, verse] of verses) {
    const taken = [...lines].flatMap(([other, line]) => (areTogether(verse, verses.get(other)!) ? line : []));
    let line = 1;
    while (taken.includes(line)) line++;
    lines.set(name, line);
  }
  const isNumbered = [...verses.keys()].every((name) => /^\d+$/.test(name.split(' ').at(-1)!));
  const voices = new Set(notes.map(({ staff, voice }) => `${staff} ${voice}`));
  const isOneVoiceEach = voices.size === new Set(notes.map(({ staff }) => staff)).size;
  return isNumbered && isOneVoiceEach ? undefined : lines;
}

interface Verse {
  staff: number;
  /** Bars, and where in them. */
  first: number;
  last: number;
}

const areTogether = (verse: Verse, other: Verse) =>
  verse.staff === other.staff && verse.first <= other.last && other.first <= verse.last;

/** As the file calls them; a name that comes twice at one note stands for two verses. */
function verseNames({ source, staff, voice }: WrittenNote): string[] {
  const names: string[] = [];
  for (const { attributes } of source.children.filter(isLyric)) {
    let name = `${staff} ${voice} ${attributes['number']?.trim() || 1}`;
    while (names.includes(name)) name += "'";
    names.push(name);
  }
  return names;
}

function withLines(note: WrittenNote, lines: Map<string, number>): XmlElement {
  const names = verseNames(note);
  const children = note.source.children.map((inner) =>
    isLyric(inner)
      ? { ...inner, attributes: { ...inner.attributes, number: String(lines.get(names.shift()!)) } }
      : inner,
  );
  return { ...note.source, children };
}

const withoutLyrics = (note: XmlElement): XmlElement => ({
  ...note,
  children: note.children.filter((inner) => !isLyric(inner)),
});
