/** Keeps every mark within a bar, because Verovio widens a bar if the `<offset>` of a mark leads out of it. */

import {
  getDrawnMarkPosition,
  QUARTER_TOLERANCE,
  getSoundAttributes,
  type WrittenBar,
  type WrittenMark,
} from '../score/writtenBars';
import { findAllAtPath, createXmlElement, type XmlElement } from '../score/xml';

/** Lines with two ends. Some programs write both ends at the same place, with an offset for the length. */
const LINES = new Set(['wedge', 'dashes', 'bracket', 'pedal']);

export interface PlacedMark {
  /** The element to draw, which may differ from the written one. */
  element: XmlElement;
  written: WrittenMark;
  /** Index of the bar where the mark is drawn. `quarter` is its position there. */
  barIndex: number;
  quarter: number;
}

/** Places the visible marks of a part. Only the ends of lines, such as hairpins, can move to another bar. */
export const placeMarks = (bars: WrittenBar[], barLengths: number[]): PlacedMark[] =>
  bars.flatMap(({ marks }, originalIndex) =>
    marks.filter(isVisible).map((mark) => {
      const element = withTempo(mark, marks[marks.indexOf(mark) + 1]);
      let [barIndex, quarter] = [originalIndex, getDrawnMarkPosition(mark)];
      if (isEndOfLine(mark)) {
        while (quarter > barLengths[barIndex]! + QUARTER_TOLERANCE && barIndex < bars.length - 1)
          quarter -= barLengths[barIndex++]!;
        while (quarter < -QUARTER_TOLERANCE && barIndex > 0) quarter += barLengths[--barIndex]!;
      }
      quarter = Math.max(0, Math.min(barLengths[barIndex]!, quarter));
      return {
        element: isJump(mark) && quarter ? alignRight(element) : element,
        written: mark,
        barIndex,
        quarter,
      };
    }),
  );

/** Adds the speed to a tempo in words, such as "Lento". Some programs write the speed in a separate `<sound>`. */
const withTempo = ({ element }: WrittenMark, next?: WrittenMark): XmlElement =>
  next?.element.name === 'sound' && next.element.attributes['tempo'] && getMarkContent(element).at(-1)?.name === 'words'
    ? { ...element, children: [...element.children, next.element] }
    : element;

/** Whether a mark is visible, unlike a `<sound>` or hidden words. */
const isVisible = ({ element }: WrittenMark) =>
  element.name === 'harmony' || getMarkContent(element).some(({ attributes }) => attributes['print-object'] !== 'no');

export const getMarkContent = (mark: XmlElement) =>
  findAllAtPath(mark, 'direction-type').flatMap(({ children }) => children);

const isEndOfLine = ({ element }: WrittenMark) => getMarkContent(element).some(({ name }) => LINES.has(name));

const JUMPS = ['dacapo', 'dalsegno', 'tocoda', 'fine'];
export const isJump = (mark: WrittenMark) => JUMPS.some((jump) => jump in (getSoundAttributes(mark) ?? {}));

/** Right-aligns words like "D.C.". At the end of a bar, they would otherwise be drawn above the next bar. */
const alignRight = (mark: XmlElement): XmlElement => ({
  ...mark,
  children: mark.children.map((child) =>
    child.name === 'words' ? { ...child, attributes: { ...child.attributes, halign: 'right' } } : alignRight(child),
  ),
});

interface MarksOfBar {
  /** Maps the original marks of the bar to their replacements. */
  replacements: Map<XmlElement, XmlElement>;
  /**
   * Marks that the file has elsewhere: in another bar or part, or inside a note. Their offset counts from the start of
   * this bar.
   */
  addedMarks: XmlElement[];
}

/** Groups the marks of a part by bar, and sets their offsets. */
export function groupMarksByBar(marks: PlacedMark[], bars: WrittenBar[]): MarksOfBar[] {
  const marksByBar = bars.map(({ element }): MarksOfBar & { barElements: Set<XmlElement> } => ({
    barElements: new Set(element.children),
    replacements: new Map(),
    addedMarks: [],
  }));
  for (const { element, written, barIndex, quarter } of marks) {
    const { barElements, replacements, addedMarks } = marksByBar[barIndex]!;
    const { divisions } = bars[barIndex]!;
    if (barElements.has(written.element))
      replacements.set(written.element, withOffset(element, (quarter - written.quarter) * written.divisions));
    else addedMarks.push(withOffset(element, quarter * divisions));
  }
  return marksByBar;
}

/**
 * Sets the offset of a mark. Keeps only the tempo of a `<sound>`, which tells Verovio that the words are a tempo. A
 * `<sound>` without a tempo would make Verovio draw the mark too far to the left.
 */
function withOffset(element: XmlElement, offset: number): XmlElement {
  const children = element.children.flatMap((child) => {
    const { tempo } = child.attributes;
    if (child.name === 'sound') return tempo ? createXmlElement('sound', [], { tempo }) : [];
    return child.name === 'offset' ? [] : child;
  });
  const roundedOffset = Math.round(offset);
  return { ...element, children: roundedOffset ? [...children, createXmlElement('offset', roundedOffset)] : children };
}
