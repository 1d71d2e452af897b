/**
 * Gives each verse its own line. Verovio only separates verses with plain numbers, so verses with other names, or of
 * two voices on one staff, would overlap.
 */

import type { WrittenBar, WrittenNote } from '../score/writtenBars';
import { findAllAtPath, getChildText, type XmlElement } from '../score/xml';

/** Corrects lyrics that would overlap or be drawn twice. Maps the original notes to their corrected copies. */
export function findLyricCorrections(bars: WrittenBar[]): Map<XmlElement, XmlElement> {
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

/** Maximum length of a bar in quarters. */
const LONGEST_BAR = 1024;

const isLyric = ({ name }: XmlElement) => name === 'lyric';

/** Returns the notes of voices that only repeat another voice's lyrics in a bar, so that the lyrics are drawn once. */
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
  [staff, quarter.toFixed(3), ...findAllAtPath(source, 'lyric').map((lyric) => getChildText(lyric, 'text'))].join(' ');

/**
 * Assigns a line to each verse, in the order in which they appear on a staff. A verse that starts after another has
 * ended can use the same line. Returns undefined if the verse numbers in the file are fine.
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
  /** Position of the first note: the index of its bar, plus a fraction for the position within the bar. */
  first: number;
  last: number;
}

const areTogether = (verse: Verse, other: Verse) =>
  verse.staff === other.staff && verse.first <= other.last && other.first <= verse.last;

/** Names the verses of a note by staff, voice and number. If a number occurs twice, the second is another verse. */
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
