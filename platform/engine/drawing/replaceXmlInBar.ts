import type { WrittenBar } from '../score/writtenBars';
import type { XmlElement } from '../score/xml';

/** Returns a function that replaces elements of a bar. `sources` maps the old elements to the new ones. */
export const replaceXmlInBar =
  (sources: Map<XmlElement, XmlElement>) =>
  (bar: WrittenBar): WrittenBar => {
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
