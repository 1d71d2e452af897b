/**
 * A long score in one endless line. For every slur Verovio looks through all of the line that it stands in, which takes a
 * minute with a thousand bars. So they stand in sections, each a line of its own that begins with its clefs, and each is
 * drawn when it comes into view.
 */

import type { VerovioToolkit } from 'verovio/esm';
import type { Score } from '../score/score';
import { findAll, element, parseNumber, withoutElements, type XmlElement } from '../score/xml';
import { excerptOf } from './excerpt';
import type { Layout } from './layout';
import { getBarsPerStretch, cutLine } from './lineStretches';
import { countStaves } from './longScores';
import { renumberBars, drawPage, loadScore } from './toolkit';

/** Bars times staves. */
const SECTION = 100;
/** Laid out on either side and not shown: what leads over the edge of a section begins or ends there. */
export const CONTEXT_BARS = 6;

export const getBarsPerSection = (score: Score, layout: Layout) =>
  Math.max(getBarsPerStretch(layout), Math.ceil(SECTION / countStaves(score, layout.visibleParts)));

/** `section` counts from 0. */
export function drawSection(toolkit: VerovioToolkit, score: Score, layout: Layout, section: number): string {
  const count = getBarsPerSection(score, layout);
  const from = section * count;
  const start = Math.max(0, from - CONTEXT_BARS);
  const excerpt = excerptOf(score, start, from + count + CONTEXT_BARS);
  const broken = brokenAt(excerpt, [from - start, from - start + count]);
  loadScore(toolkit, broken, layout, undefined, { breaks: 'encoded', pageWidth: 100000 });
  return cutLine(renumberBars(start, drawPage(toolkit, from ? 2 : 1)), layout, count)[0]!;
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
  findAll(attributes, 'measure-style', 'multiple-rest').some(({ text }) => isUnwanted(parseNumber(text)))
    ? withoutElements(attributes, ({ name }) => name === 'multiple-rest')
    : attributes;
