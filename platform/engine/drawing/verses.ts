/** Verovio knows verses by plain numbers alone, and prints all others on top of each other. */

import type { WrittenBar, WrittenNote } from '../score/writtenBars';
import type { XmlElement } from '../score/xml';

/** The notes of a part whose verses need other numbers, and their elements with these. */
export function numberedVerses(bars: WrittenBar[]): Map<XmlElement, XmlElement> {
  const sung = bars.flatMap(({ notes }) => notes.filter(({ source }) => source.children.some(isLyric)));
  const lines = linesOf(sung);
  if (!lines) return new Map();
  return new Map(
    sung.map((note) => {
      const names = verseNames(note);
      const children = note.source.children.map((inner) => {
        if (!isLyric(inner)) return inner;
        const number = String(lines.get(names.shift()!));
        return { ...inner, attributes: { ...inner.attributes, number } };
      });
      return [note.source, { ...note.source, children }];
    }),
  );
}

const isLyric = ({ name }: XmlElement) => name === 'lyric';

/** In the order in which they appear on each staff. Nothing when the file has numbered them well. */
function linesOf(notes: WrittenNote[]): Map<string, number> | undefined {
  const lines = new Map<string, number>();
  const count = new Map<number, number>();
  for (const note of notes) {
    for (const name of verseNames(note)) {
      if (lines.has(name)) continue;
      count.set(note.staff, (count.get(note.staff) ?? 0) + 1);
      lines.set(name, count.get(note.staff)!);
    }
  }
  return [...lines.keys()].every((name) => /^\d+ \d+$/.test(name)) ? undefined : lines;
}

/** As the file calls them; a name that comes twice at one note stands for two verses. */
function verseNames({ source, staff }: WrittenNote): string[] {
  const names: string[] = [];
  for (const { attributes } of source.children.filter(isLyric)) {
    let name = `${staff} ${attributes['number']?.trim() || 1}`;
    while (names.includes(name)) name += ' again';
    names.push(name);
  }
  return names;
}
