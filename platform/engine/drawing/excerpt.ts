/** Extracts some bars to draw them alone. The first bar gets the clefs, keys and other signs that still apply there. */

import type { Score } from '../score/score';
import type { WrittenBar } from '../score/writtenBars';
import { findAllAtPath, createXmlElement, withoutElements, type XmlElement } from '../score/xml';

export function getExcerpt(score: Score, from: number, to: number): Score {
  const parts = score.parts.map((part) => {
    const [first, ...others] = part.bars.slice(from, to);
    return { ...part, bars: first ? [withActiveSigns(first, part.bars.slice(0, from)), ...others] : [] };
  });
  const meters = score.info.meters.map((meter) => ({ ...meter, barIndex: meter.barIndex - from }));
  return { ...score, parts, info: { ...score.info, meters }, barLengths: score.barLengths.slice(from, to) };
}

function withActiveSigns(bar: WrittenBar, previousBars: WrittenBar[]): WrittenBar {
  if (!previousBars.length) return bar;
  const { children } = bar.element;
  const firstNoteIndex = children.findIndex(({ name }) => name === 'note');
  const attributesElements = children
    .slice(0, firstNoteIndex < 0 ? undefined : firstNoteIndex)
    .filter(({ name }) => name === 'attributes');
  // Earlier time signatures are left out, because a time signature is only drawn where it changes.
  const previousAttributes = previousBars
    .flatMap(({ element }) => findAllAtPath(element, 'attributes'))
    .flatMap((attributes) => attributes.children)
    .filter(({ name }) => name !== 'time' && name !== 'measure-style');
  const activeAttributes = getLatestAttributes([
    ...previousAttributes,
    ...attributesElements.flatMap((attributes) => attributes.children),
  ]);
  const octaveLines = findOpenOctaveLines(previousBars);
  const content = [
    createXmlElement('attributes', activeAttributes),
    ...octaveLines,
    ...children.filter((child) => !attributesElements.includes(child)),
  ];
  const marks = octaveLines.map((element) => ({ element, quarter: 0, divisions: bar.divisions }));
  return { ...bar, marks: [...marks, ...bar.marks], element: { ...bar.element, children: content } };
}

/** Returns the last attribute of each kind and staff. An attribute for all staves replaces those for single staves. */
function getLatestAttributes(attributes: XmlElement[]): XmlElement[] {
  const attributesByName = new Map<string, Map<string | undefined, XmlElement>>();
  for (const attribute of attributes) {
    const { number } = attribute.attributes;
    if (number === undefined || !attributesByName.has(attribute.name)) attributesByName.set(attribute.name, new Map());
    attributesByName.get(attribute.name)!.set(number, attribute);
  }
  return [...attributesByName.values()].flatMap((byStaff) => [...byStaff.values()]);
}

/**
 * Returns the octave lines (8va) that are still open after these bars. The excerpt needs them to draw its notes in the
 * right octave.
 */
function findOpenOctaveLines(previousBars: WrittenBar[]): XmlElement[] {
  const openLines = new Map<string | undefined, XmlElement>();
  for (const { element } of previousBars.flatMap(({ marks }) => marks)) {
    for (const { attributes } of findAllAtPath(element, 'direction-type', 'octave-shift')) {
      if (attributes['type'] === 'stop') openLines.delete(attributes['number']);
      else openLines.set(attributes['number'], element);
    }
  }
  return [...openLines.values()].map((line) => withoutElements(line, ({ name }) => name === 'offset'));
}
