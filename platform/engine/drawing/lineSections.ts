/**
 * Draws a long score as an endless line of sections, which are laid out separately when they come into view. Each
 * section starts with its clefs. Laying out 1,000 bars as a single line would take a minute, because Verovio searches
 * the whole line for each slur.
 */

import type { VerovioToolkit } from 'verovio/esm';
import type { Score } from '../score/score';
import { findAllAtPath, createXmlElement, parseNumber, withoutElements, type XmlElement } from '../score/xml';
import { getExcerpt } from './excerpt';
import type { Layout } from './layout';
import { getBarsPerStretch, splitLineSvg } from './lineStretches';
import { countStaves } from './longScores';
import { shiftBarIds, drawPage, loadScore } from './toolkit';

/** Minimum size of a section, in bars times staves. */
const SECTION = 100;
/** Bars that are laid out on both sides of a section but not shown, for slurs and other lines across its edges. */
export const CONTEXT_BARS = 6;

export const getBarsPerSection = (score: Score, layout: Layout) =>
  Math.max(getBarsPerStretch(layout), Math.ceil(SECTION / countStaves(score, layout.visibleParts)));

/** `section` counts from 0. */
export function drawSection(toolkit: VerovioToolkit, score: Score, layout: Layout, section: number): string {
  const count = getBarsPerSection(score, layout);
  const from = section * count;
  const start = Math.max(0, from - CONTEXT_BARS);
  const excerpt = getExcerpt(score, start, from + count + CONTEXT_BARS);
  const broken = brokenAt(excerpt, [from - start, from - start + count]);
  loadScore(toolkit, broken, layout, undefined, { breaks: 'encoded', pageWidth: 100000 });
  return splitLineSvg(shiftBarIds(start, drawPage(toolkit, from ? 2 : 1)), layout, count)[0]!;
}

/** Sets page breaks before the given bars, and removes all others. */
function brokenAt(score: Score, breaks: number[]): Score {
  const parts = score.parts.map((part) => ({
    ...part,
    bars: part.bars.map((bar, index) => {
      const isAcross = (count = 0) => breaks.some((other) => index < other && other < index + count);
      const children = bar.source.children
        .filter(({ name }) => name !== 'print')
        .map((inner) => (inner.name === 'attributes' ? withoutRests(inner, isAcross) : inner));
      const page = breaks.includes(index) ? [createXmlElement('print', [], { 'new-page': 'yes' })] : [];
      return { ...bar, source: { ...bar.source, children: [...page, ...children] } };
    }),
  }));
  return { ...score, parts };
}

/** Removes a multi-bar rest with a page break in it, so that its bars are drawn one by one. */
const withoutRests = (attributes: XmlElement, isUnwanted: (count?: number) => boolean) =>
  findAllAtPath(attributes, 'measure-style', 'multiple-rest').some(({ text }) => isUnwanted(parseNumber(text)))
    ? withoutElements(attributes, ({ name }) => name === 'multiple-rest')
    : attributes;
