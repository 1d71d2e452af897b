/** Extracts some bars to draw them alone. The first bar gets the clefs, keys and other signs that still apply there. */

import type { Score } from '../score/score';
import type { WrittenBar } from '../score/writtenBars';
import { findAllAtPath, createXmlElement, withoutElements, type XmlElement } from '../score/xml';

export function getExcerpt(score: Score, from: number, to: number): Score {
  if (!from && to >= score.barLengths.length) return score;
  const parts = score.parts.map((part) => {
    const [first, ...others] = part.bars.slice(from, to);
    return { ...part, bars: first ? [withWhatHolds(first, part.bars.slice(0, from)), ...others] : [] };
  });
  const meters = score.info.meters.map((meter) => ({ ...meter, measure: meter.measure - from }));
  return { ...score, parts, info: { ...score.info, meters }, barLengths: score.barLengths.slice(from, to) };
}

function withWhatHolds(bar: WrittenBar, before: WrittenBar[]): WrittenBar {
  if (!before.length) return bar;
  const { children } = bar.source;
  const firstNote = children.findIndex(({ name }) => name === 'note');
  const own = children.slice(0, firstNote < 0 ? undefined : firstNote).filter(({ name }) => name === 'attributes');
  // Earlier time signatures are left out, because a time signature is only drawn where it changes.
  const earlier = before
    .flatMap(({ source }) => findAllAtPath(source, 'attributes'))
    .flatMap((attributes) => attributes.children)
    .filter(({ name }) => name !== 'time' && name !== 'measure-style');
  const holding = lastOfEach([...earlier, ...own.flatMap((attributes) => attributes.children)]);
  const lines = openOctaveLines(before);
  const content = [
    createXmlElement('attributes', holding),
    ...lines,
    ...children.filter((inner) => !own.includes(inner)),
  ];
  const marks = lines.map((source) => ({ source, quarter: 0, divisions: bar.divisions }));
  return { ...bar, marks: [...marks, ...bar.marks], source: { ...bar.source, children: content } };
}

/** Returns the last attribute of each kind and staff. An attribute for all staves replaces those for single staves. */
function lastOfEach(attributes: XmlElement[]): XmlElement[] {
  const last = new Map<string, Map<string | undefined, XmlElement>>();
  for (const attribute of attributes) {
    const { number } = attribute.attributes;
    if (number === undefined || !last.has(attribute.name)) last.set(attribute.name, new Map());
    last.get(attribute.name)!.set(number, attribute);
  }
  return [...last.values()].flatMap((byStaff) => [...byStaff.values()]);
}

/**
 * Returns the octave lines (8va) that are still open after these bars. The excerpt needs them to draw its notes in the
 * right octave.
 */
function openOctaveLines(before: WrittenBar[]): XmlElement[] {
  const open = new Map<string | undefined, XmlElement>();
  for (const { source } of before.flatMap(({ marks }) => marks)) {
    for (const { attributes } of findAllAtPath(source, 'direction-type', 'octave-shift')) {
      if (attributes['type'] === 'stop') open.delete(attributes['number']);
      else open.set(attributes['number'], source);
    }
  }
  return [...open.values()].map((line) => withoutElements(line, ({ name }) => name === 'offset'));
}
