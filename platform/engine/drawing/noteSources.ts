import type { WrittenBar, WrittenNote } from '../score/writtenBars';
import type { XmlElement } from '../score/xml';

/** Gives a bar with other elements for some of its notes. */
export const withSources =
  (sources: Map<WrittenNote, XmlElement>) =>
  (bar: WrittenBar): WrittenBar => {
    if (!bar.notes.some((note) => sources.has(note))) return bar;
    const notes = bar.notes.map((note) => ({ ...note, source: sources.get(note) ?? note.source }));
    const replaced = new Map(bar.notes.map((note, i) => [note.source, notes[i]!.source]));
    const children = bar.source.children.map((inner) => replaced.get(inner) ?? inner);
    return { ...bar, notes, source: { ...bar.source, children } };
  };
