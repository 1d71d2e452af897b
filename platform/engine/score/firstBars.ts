/**
 * Reads the first bars of a long score without parsing the rest. MusicXML stores one part after the other, so the first
 * bars of each part are cut out of the text and read as a score of their own.
 */

import { readScore, type Score } from './score';
import { findKeySignatures } from './scoreInfo';

/** Matches the end tags of bars and parts. Also matches comments, CDATA and instructions, to skip the tags in them. */
const END_TAGS = /<\/(measure|part)\s*>|<!--.*?(?:-->|$)|<!\[CDATA\[.*?(?:\]\]>|$)|<\?.*?(?:\?>|$)/gs;

/** Indexes in the file's text where each bar of a part ends, and where the part itself ends. */
interface PartText {
  barEnds: number[];
  end: number;
}

export class FirstBars {
  /** Number of bars in the whole score. */
  readonly barCount: number;
  private readonly parts: PartText[] = [];
  private readonly keys: number[];

  constructor(private readonly xml: string) {
    this.keys = findKeySignatures(xml);
    let barEnds: number[] = [];
    for (const { 0: tag, 1: name, index } of xml.matchAll(END_TAGS)) {
      if (name === 'measure') barEnds.push(index + tag.length);
      if (name !== 'part') continue;
      this.parts.push({ barEnds, end: index });
      barEnds = [];
    }
    this.barCount = this.parts.reduce((max, part) => Math.max(max, part.barEnds.length), 0);
  }

  /** Reads the first `count` bars of every part. Throws if they aren't a valid score. */
  read(count: number): Score {
    let [text, from] = ['', 0];
    for (const { barEnds, end } of this.parts) {
      text += this.xml.slice(from, barEnds[count - 1] ?? end);
      from = end;
    }
    return readScore(text + this.xml.slice(from), this.keys);
  }
}
