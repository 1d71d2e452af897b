/**
 * Gives each verse its own line. Verovio only separates verses with plain numbers, so verses with other names, or of
 * two voices on one staff, would overlap.
 */

import type { WrittenBar, WrittenNote } from '../score/writtenBars';
import { findAllAtPath, getChildText, type XmlElement } from '../score/xml';

/** Corrects lyrics that would overlap or be drawn twice. Maps the original notes to their corrected copies. */
export function findLyricCorrections(bars: WrittenBar[]): Map<XmlElement, XmlElement> {
  const sungNotesByBar = bars.map(({ notes }) => notes.filter(({ element }) => element.children.some(isLyric)));
  const notesWithRepeatedLyrics = new Set(sungNotesByBar.flatMap(findNotesWithRepeatedLyrics));
  const lineByVerse = assignLines(sungNotesByBar.flat().filter((note) => !notesWithRepeatedLyrics.has(note)));
  const corrections = new Map<XmlElement, XmlElement>();
  for (const note of sungNotesByBar.flat()) {
    if (notesWithRepeatedLyrics.has(note)) corrections.set(note.element, withoutLyrics(note.element));
    else if (lineByVerse) corrections.set(note.element, withLines(note, lineByVerse));
  }
  return corrections;
}

/** Maximum length of a bar in quarters. */
const MAX_BAR_LENGTH = 1024;

const isLyric = ({ name }: XmlElement) => name === 'lyric';

/** Returns the notes of voices that only repeat another voice's lyrics in a bar, so that the lyrics are drawn once. */
function findNotesWithRepeatedLyrics(notes: WrittenNote[]): WrittenNote[] {
  const notesByVoice = new Map<string, WrittenNote[]>();
  for (const note of notes) {
    const voiceId = `${note.staff} ${note.voice}`;
    notesByVoice.set(voiceId, [...(notesByVoice.get(voiceId) ?? []), note]);
  }
  const knownLyricKeys = new Set<string>();
  return [...notesByVoice.values()].flatMap((voiceNotes) => {
    const lyricKeys = voiceNotes.map(getLyricKey);
    if (lyricKeys.every((key) => knownLyricKeys.has(key))) return voiceNotes;
    lyricKeys.forEach((key) => knownLyricKeys.add(key));
    return [];
  });
}

const getLyricKey = ({ element, staff, quarter }: WrittenNote) =>
  [staff, quarter.toFixed(3), ...findAllAtPath(element, 'lyric').map((lyric) => getChildText(lyric, 'text'))].join(' ');

/**
 * Assigns a line to each verse, in the order in which they appear on a staff. A verse that starts after another has
 * ended can use the same line. Returns undefined if the verse numbers in the file are fine.
 */
function assignLines(notes: WrittenNote[]): Map<string, number> | undefined {
  const verses = new Map<string, Verse>();
  for (const note of notes) {
    const position = note.barIndex + note.quarter / MAX_BAR_LENGTH;
    for (const name of getVerseNames(note)) {
      const { first, last } = verses.get(name) ?? { first: position, last: position };
      verses.set(name, { staff: note.staff, first: Math.min(first, position), last: Math.max(last, position) });
    }
  }
  const lineByVerse = new Map<string, number>();
  for (const [name, verse] of verses) {
    const usedLines = [...lineByVerse].flatMap(([otherName, line]) =>
      isOverlapping(verse, verses.get(otherName)!) ? line : [],
    );
    let line = 1;
    while (usedLines.includes(line)) line++;
    lineByVerse.set(name, line);
  }
  const areVersesNumbered = [...verses.keys()].every((name) => /^\d+$/.test(name.split(' ').at(-1)!));
  const voices = new Set(notes.map(({ staff, voice }) => `${staff} ${voice}`));
  const hasOneVoicePerStaff = voices.size === new Set(notes.map(({ staff }) => staff)).size;
  return areVersesNumbered && hasOneVoicePerStaff ? undefined : lineByVerse;
}

interface Verse {
  staff: number;
  /** Position of the first note: the index of its bar, plus a fraction for the position within the bar. */
  first: number;
  last: number;
}

const isOverlapping = (verse: Verse, other: Verse) =>
  verse.staff === other.staff && verse.first <= other.last && other.first <= verse.last;

/** Names the verses of a note by staff, voice and number. If a number occurs twice, the second is another verse. */
function getVerseNames({ element, staff, voice }: WrittenNote): string[] {
  const names: string[] = [];
  for (const { attributes } of element.children.filter(isLyric)) {
    let name = `${staff} ${voice} ${attributes['number']?.trim() || 1}`;
    while (names.includes(name)) name += "'";
    names.push(name);
  }
  return names;
}

function withLines(note: WrittenNote, lineByVerse: Map<string, number>): XmlElement {
  const names = getVerseNames(note);
  const children = note.element.children.map((child) =>
    isLyric(child)
      ? { ...child, attributes: { ...child.attributes, number: String(lineByVerse.get(names.shift()!)) } }
      : child,
  );
  return { ...note.element, children };
}

const withoutLyrics = (note: XmlElement): XmlElement => ({
  ...note,
  children: note.children.filter((child) => !isLyric(child)),
});
