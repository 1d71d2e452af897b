/**
 * The beginning of a long score, without reading the rest. A file holds one part after the other, so the first bars are
 * spread over all of it: their text is cut out, and then read like any score.
 */

import { readScore, type Score } from './score';
import { findKeySignatures } from './scoreInfo';

/** The ends of bars and parts, and all in which such a tag would be mere text. */
const ENDS = /<\/(measure|part)\s*>|<!--.*?(?:-->|$)|<!\[CDATA\[.*?(?:\]\]>|$)|<\?.*?(?:\?>|$)/gs;

/** Places in the text. */
interface PartText {
  barEnds: number[];
  end: number;
}

export class FirstBars {
  /** Of the whole score. */
  readonly barCount: number;
  private readonly parts: PartText[] = [];
  private readonly keys: number[];

  constructor(private readonly xml: string) {
    this.keys = findKeySignatures(xml);
    let barEnds: number[] = [];
    for (const { 0: tag, 1: name, index } of xml.matchAll(ENDS)) {
      if (name === 'measure') barEnds.push(index + tag.length);
      if (name !== 'part') continue;
      if (barEnds.length) this.parts.push({ barEnds, end: index });
      barEnds = [];
    }
    this.barCount = this.parts.reduce((most, part) => Math.max(most, part.barEnds.length), 0);
  }

  /** Throws when they are no score. */
  read(count: number): Score {
    let [text, from] = ['', 0];
    for (const { barEnds, end } of this.parts) {
      text += this.xml.slice(from, barEnds[count - 1] ?? end);
      from = end;
    }
    return readScore(text + this.xml.slice(from), this.keys);
  }
}
