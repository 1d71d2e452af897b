/** Merges dynamics at the same place into one mark. Otherwise, Verovio would print them on top of each other. */

import { QUARTER_TOLERANCE, type WrittenBar, type WrittenMark } from '../score/writtenBars';
import { findAllAtPath, createXmlElement, getChildNumber, withoutElements, type XmlElement } from '../score/xml';
import { type PlacedMark, getMarkContent } from './markPositions';
import { replaceXmlInBar } from './replaceXmlInBar';

/** Turns dynamics that are stored in notes into marks of the bar, like all other dynamics. */
export const moveDynamicsToBars = (bars: WrittenBar[]): WrittenBar[] =>
  bars.map((bar) => {
    const marks = bar.notes.flatMap(({ element, staff, quarter }) =>
      findAllAtPath(element, 'notations', 'dynamics').map((dynamics): WrittenMark => {
        const children = [createXmlElement('direction-type', [dynamics]), createXmlElement('staff', staff + 1)];
        const { placement } = dynamics.attributes;
        return { element: createXmlElement('direction', children, { placement }), quarter, divisions: bar.divisions };
      }),
    );
    if (!marks.length) return bar;
    const removeDynamics = (note: XmlElement) => withoutElements(note, ({ name }) => name === 'dynamics');
    const replacements = new Map(bar.notes.map(({ element }) => [element, removeDynamics(element)]));
    return { ...replaceXmlInBar(replacements)(bar), marks: [...bar.marks, ...marks] };
  });

/** Dynamics that follow a note by less than this many quarters belong to the note. */
const MAX_NOTE_DISTANCE = 0.5;
/** Words that Verovio treats like dynamics. */
const SWELL = /^(de)?cresc|^dim/;

export function mergeOverlappingDynamics(marks: PlacedMark[], bars: WrittenBar[]): PlacedMark[] {
  const dynamicsByPosition = new Map<string, PlacedMark[]>();
  const otherMarks = marks
    .toSorted((a, b) => a.quarter - b.quarter)
    .filter((mark) => {
      const position = getDynamicsPosition(mark, bars[mark.barIndex]!);
      if (position) dynamicsByPosition.set(position, [...(dynamicsByPosition.get(position) ?? []), mark]);
      return !position;
    });
  return [...otherMarks, ...[...dynamicsByPosition.values()].map(mergeMarks)];
}

/** Returns a key for the position of dynamics, or undefined for other marks. */
function getDynamicsPosition({ element, barIndex, quarter }: PlacedMark, { notes }: WrittenBar): string | undefined {
  const content = getMarkContent(element);
  const isDynamics = content.some(({ name }) => name === 'dynamics') || content.every(isSwell);
  if (!content.length || !isDynamics) return undefined;
  const side = element.attributes['placement'] === 'above' ? 'above' : 'below';
  // Dynamics right after a note count as dynamics at the note. There is no room for two marks so close to each other.
  const nearbyNotes = notes.filter(
    (note) => note.quarter < quarter + QUARTER_TOLERANCE && note.quarter > quarter - MAX_NOTE_DISTANCE,
  );
  const snappedQuarter = nearbyNotes.length ? Math.max(...nearbyNotes.map((note) => note.quarter)) : quarter;
  return [barIndex, Math.round(snappedQuarter * 32), getChildNumber(element, 'staff') ?? 1, side].join(' ');
}

const isSwell = ({ name, text }: XmlElement) => name === 'words' && SWELL.test(text);

/** Joins marks into one like "p cresc.", without duplicates, and with "cresc." or "dim." last. */
function mergeMarks(marks: PlacedMark[]): PlacedMark {
  const [first] = marks as [PlacedMark];
  const content = marks
    .flatMap(({ element }) => getMarkContent(element))
    .sort((a, b) => Number(isSwell(a)) - Number(isSwell(b)));
  if (content.length === 1) return first;
  const text = [...new Set(content.map(getElementText))].join(' ');
  const directionType = createXmlElement('direction-type', [
    createXmlElement('dynamics', [createXmlElement('other-dynamics', text)]),
  ]);
  const otherChildren = first.element.children.filter(({ name }) => name !== 'direction-type');
  return { ...first, element: { ...first.element, children: [directionType, ...otherChildren] } };
}

const getElementText = ({ text, children }: XmlElement) =>
  text.trim() || children.map((child) => child.text.trim() || child.name).join('');
