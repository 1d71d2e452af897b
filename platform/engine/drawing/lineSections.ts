/**
 * A long score in one endless line. For every slur Verovio looks through all of the line that it stands in, which takes a
 * minute with a thousand bars. So they stand in sections, each a line of its own that begins with its clefs, and each is
 * drawn when it comes into view.
 */

import type { VerovioToolkit } from 'verovio/esm';
import type { Score } from '../score/score';
import { all, element, numberIn, without, type XmlElement } from '../score/xml';
import { excerptOf } from './excerpt';
import type { Layout } from './layout';
import { barsOfStretch, cutLine } from './lineStretches';
import { stavesOf } from './longScores';
import { countedFrom, draw, loadScore } from './toolkit';

/** Bars times staves. */
const SECTION = 100;
/** Laid out on either side and not shown: what leads over the edge of a section begins or ends there. */
export const BARS_ASIDE = 6;

export const barsOfSection = (score: Score, layout: Layout) =>
  Math.max(barsOfStretch(layout), Math.ceil(SECTION / stavesOf(score, layout.visibleParts)));

/** `section` counts from 0. */
export function drawSection(toolkit: VerovioToolkit, score: Score, layout: Layout, section: number): string {
  const count = barsOfSection(score, layout);
  const from = section * count;
  const start = Math.max(0, from - BARS_ASIDE);
  const excerpt = excerptOf(score, start, from + count + BARS_ASIDE);
  const broken = brokenAt(excerpt, [from - start, from - start + count]);
  loadScore(toolkit, broken, layout, undefined, { breaks: 'encoded', pageWidth: 100000 });
  return cutLine(countedFrom(start, draw(toolkit, from ? 2 : 1)), layout, count)[0]!;
}

/** With a new page before each of these bars, and nowhere else. */
function brokenAt(score: Score, breaks: number[]): Score {
  const parts = score.parts.map((part) => ({
    ...part,
    bars: part.bars.map((bar, index) => {
      const isAcross = (count = 0) => breaks.some((other) => index < other && other < index + count);
      const children = bar.source.children
        .filter(({ name }) => name !== 'print')
        .map((inner) => (inner.name === 'attributes' ? withoutRests(inner, isAcross) : inner));
      const page = breaks.includes(index) ? [element('print', [], { 'new-page': 'yes' })] : [];
      return { ...bar, source: { ...bar.source, children: [...page, ...children] } };
    }),
  }));
  return { ...score, parts };
}

/** A rest of several bars takes no break. */
const withoutRests = (attributes: XmlElement, isUnwanted: (count?: number) => boolean) =>
  all(attributes, 'measure-style', 'multiple-rest').some(({ text }) => isUnwanted(numberIn(text)))
    ? without(attributes, ({ name }) => name === 'multiple-rest')
    : attributes;
