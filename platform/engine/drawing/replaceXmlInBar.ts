import type { WrittenBar } from '../score/writtenBars';
import type { XmlElement } from '../score/xml';

/** Returns a function that replaces elements of a bar. `replacements` maps the old elements to the new ones. */
export const replaceXmlInBar =
  (replacements: Map<XmlElement, XmlElement>) =>
  (bar: WrittenBar): WrittenBar => {
    if (!bar.element.children.some((child) => replacements.has(child))) return bar;
    const replaceElement = <Item extends { element: XmlElement }>(item: Item): Item => {
      const element = replacements.get(item.element);
      return element ? { ...item, element } : item;
    };
    const children = bar.element.children.map((child) => replacements.get(child) ?? child);
    return {
      ...bar,
      notes: bar.notes.map(replaceElement),
      marks: bar.marks.map(replaceElement),
      element: { ...bar.element, children },
    };
  };
