/** Verovio stretches a bar to hold a mark whose `<offset>` leads out of it, so every mark is kept within a bar. */

import {
  getDrawnPosition,
  QUARTER_TOLERANCE,
  getSoundAttributes,
  type WrittenBar,
  type WrittenMark,
} from '../score/writtenBars';
import { findAll, element, type XmlElement } from '../score/xml';

/** Some programs write both ends of such a line in one place, and tell its length by an offset. */
const LINES = new Set(['wedge', 'dashes', 'bracket', 'pedal']);

export interface PlacedMark {
  /** As it is drawn. */
  source: XmlElement;
  written: WrittenMark;
  /** The index of the bar that it is drawn in, and the place there. */
  bar: number;
  quarter: number;
}

/** The end of a line goes to the bar that its offset leads to; other marks stay in theirs. */
export const placeMarks = (bars: WrittenBar[], barLengths: number[]): PlacedMark[] =>
  bars.flatMap(({ marks }, home) =>
    marks.filter(isSeen).map((written) => {
      const source = withTempo(written, marks[marks.indexOf(written) + 1]);
      let [bar, quarter] = [home, getDrawnPosition(written)];
      if (isEndOfLine(written)) {
        while (quarter > barLengths[bar]! + QUARTER_TOLERANCE && bar < bars.length - 1) quarter -= barLengths[bar++]!;
        while (quarter < -QUARTER_TOLERANCE && bar > 0) quarter += barLengths[--bar]!;
      }
      quarter = Math.max(0, Math.min(barLengths[bar]!, quarter));
      return {
        source: isJump(written) && quarter ? endingThere(source) : source,
        written,
        bar,
        quarter,
      };
    }),
  );

/** Some programs tell the speed of a tempo behind its words. */
const withTempo = ({ source }: WrittenMark, next?: WrittenMark): XmlElement =>
  next?.source.name === 'sound' && next.source.attributes['tempo'] && getSignsInMark(source).at(-1)?.name === 'words'
    ? { ...source, children: [...source.children, next.source] }
    : source;

/** A `<sound>` says nothing to a reader, nor do words that are hidden. */
const isSeen = ({ source }: WrittenMark) =>
  source.name === 'harmony' || getSignsInMark(source).some(({ attributes }) => attributes['print-object'] !== 'no');

export const getSignsInMark = (mark: XmlElement) => findAll(mark, 'direction-type').flatMap(({ children }) => children);

const isEndOfLine = ({ source }: WrittenMark) => getSignsInMark(source).some(({ name }) => LINES.has(name));

const JUMPS = ['dacapo', 'dalsegno', 'tocoda', 'fine'];
export const isJump = (mark: WrittenMark) => JUMPS.some((jump) => jump in (getSoundAttributes(mark) ?? {}));

/** "D.C." belongs to the bar that ends with it, and would else stand above the next one. */
const endingThere = (mark: XmlElement): XmlElement => ({
  ...mark,
  children: mark.children.map((inner) =>
    inner.name === 'words' ? { ...inner, attributes: { ...inner.attributes, halign: 'right' } } : endingThere(inner),
  ),
});

interface MarksOfBar {
  /** What takes the place of each mark that stands in the bar's text. */
  own: Map<XmlElement, XmlElement>;
  /** From elsewhere, counted from the bar's start. */
  arrived: XmlElement[];
}

/** The marks to be drawn in a part, for each of its bars. */
export function groupMarksByBar(marks: PlacedMark[], bars: WrittenBar[]): MarksOfBar[] {
  const byBar = bars.map(({ source }): MarksOfBar & { text: Set<XmlElement> } => ({
    text: new Set(source.children),
    own: new Map(),
    arrived: [],
  }));
  for (const { source, written, bar, quarter } of marks) {
    const { text, own, arrived } = byBar[bar]!;
    const { divisions } = bars[bar]!;
    if (text.has(written.source))
      own.set(written.source, withOffset(source, (quarter - written.quarter) * written.divisions));
    else arrived.push(withOffset(source, quarter * divisions));
  }
  return byBar;
}

/** A `<sound>` only tells that words are a tempo. */
function withOffset(source: XmlElement, offset: number): XmlElement {
  const children = source.children.flatMap((inner) => {
    if (inner.name === 'sound') return element('sound', [], { tempo: inner.attributes['tempo'] });
    return inner.name === 'offset' ? [] : inner;
  });
  const shift = Math.round(offset);
  return { ...source, children: shift ? [...children, element('offset', shift)] : children };
}
