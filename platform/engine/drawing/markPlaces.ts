/** Verovio stretches a bar to hold a mark whose `<offset>` leads out of it, so every mark is kept within a bar. */

import { drawnQuarter, NEAR, type WrittenBar, type WrittenMark } from '../score/writtenBars';
import { all, element, type XmlElement } from '../score/xml';

/** Some programs write both ends of such a line in one place, and tell its length by an offset. */
const LINES = new Set(['wedge', 'dashes', 'bracket', 'pedal']);

interface PlacedMarks {
  /** What takes the place of each mark of the bar; nothing for one that has left. */
  own: Map<XmlElement, XmlElement[]>;
  /** From other bars, counted from its start. */
  arrived: XmlElement[];
}

/** For each bar of a part. The end of a line goes to the bar that its offset leads to; other marks stay in theirs. */
export function placedMarks(bars: WrittenBar[], barLengths: number[]): PlacedMarks[] {
  const placed = bars.map((): PlacedMarks => ({ own: new Map(), arrived: [] }));
  bars.forEach(({ marks }, home) => {
    for (const mark of marks) {
      let [index, quarter] = [home, drawnQuarter(mark)];
      if (isEndOfLine(mark)) {
        while (quarter > barLengths[index]! + NEAR && index < bars.length - 1) quarter -= barLengths[index++]!;
        while (quarter < -NEAR && index > 0) quarter += barLengths[--index]!;
      }
      quarter = Math.max(0, Math.min(barLengths[index]!, quarter));
      const stays = index === home;
      placed[home]!.own.set(mark.source, stays ? [cleanMark(mark, (quarter - mark.quarter) * mark.divisions)] : []);
      if (!stays) placed[index]!.arrived.push(cleanMark(mark, quarter * bars[index]!.divisions));
    }
  });
  return placed;
}

const isEndOfLine = ({ source }: WrittenMark) =>
  all(source, 'direction-type').some(({ children }) => children.some(({ name }) => LINES.has(name)));

/** A `<sound>` only tells that words are a tempo. */
function cleanMark({ source }: WrittenMark, offset: number): XmlElement {
  if (source.name === 'sound') return element('sound');
  const children = source.children.map((inner) => {
    if (inner.name === 'sound') return element('sound', [], { tempo: inner.attributes['tempo'] });
    return inner.name === 'offset' ? element('offset', Math.round(offset)) : inner;
  });
  return { ...source, children };
}
