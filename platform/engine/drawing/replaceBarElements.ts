/*
 * Swaps elements by object identity, both among a bar's children and in its notes and marks, so
 * that these still refer to the same elements. The passed bar isn't modified.
 */
import type { WrittenBar } from '../score/writtenBars';
import type { XmlElement } from '../score/xml';

/** Gives a bar with other elements in place of some of its own. */
export const replaceBarElements =
  (sources: Map<XmlElement, XmlElement>) =>
  (bar: WrittenBar): WrittenBar => {
    // Without a replaced direct child, the same bar object is returned, not a copy.
    if (!bar.source.children.some((inner) => sources.has(inner))) return bar;
    const changed = <Written extends { source: XmlElement }>(written: Written): Written => {
      const source = sources.get(written.source);
      return source ? { ...written, source } : written;
    };
    const children = bar.source.children.map((inner) => sources.get(inner) ?? inner);
    return {
      ...bar,
      notes: bar.notes.map(changed),
      marks: bar.marks.map(changed),
      source: { ...bar.source, children },
    };
  };
