import type { WrittenBar } from '../score/writtenBars';
import type { XmlElement } from '../score/xml';

/** Returns a function that replaces elements of a bar. `replacements` maps the old elements to the new ones. */
export const replaceXmlInBar =
  (replacements: Map<XmlElement, XmlElement>) =>
  (bar: WrittenBar): WrittenBar => {
    if (!bar.source.children.some((child) => replacements.has(child))) return bar;
    const replaceSource = <Written extends { source: XmlElement }>(written: Written): Written => {
      const source = replacements.get(written.source);
      return source ? { ...written, source } : written;
    };
    const children = bar.source.children.map((child) => replacements.get(child) ?? child);
    return {
      ...bar,
      notes: bar.notes.map(replaceSource),
      marks: bar.marks.map(replaceSource),
      source: { ...bar.source, children },
    };
  };
