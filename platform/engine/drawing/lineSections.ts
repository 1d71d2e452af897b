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
const MIN_SECTION_SIZE = 100;
/** Bars that are laid out on both sides of a section but not shown, for slurs and other lines across its edges. */
export const CONTEXT_BARS = 6;

export const getBarsPerSection = (score: Score, layout: Layout) =>
  Math.max(getBarsPerStretch(layout), Math.ceil(MIN_SECTION_SIZE / countStaves(score, layout.visibleParts)));

/** `sectionIndex` counts from 0. */
export function drawSection(toolkit: VerovioToolkit, score: Score, layout: Layout, sectionIndex: number): string {
  const barsPerSection = getBarsPerSection(score, layout);
  const firstBarIndex = sectionIndex * barsPerSection;
  const excerptStart = Math.max(0, firstBarIndex - CONTEXT_BARS);
  const excerpt = getExcerpt(score, excerptStart, firstBarIndex + barsPerSection + CONTEXT_BARS);
  const pagedExcerpt = setPageBreaks(excerpt, [
    firstBarIndex - excerptStart,
    firstBarIndex - excerptStart + barsPerSection,
  ]);
  loadScore(toolkit, pagedExcerpt, layout, undefined, { breaks: 'encoded', pageWidth: 100000 });
  return splitLineSvg(shiftBarIds(excerptStart, drawPage(toolkit, firstBarIndex ? 2 : 1)), layout, barsPerSection)[0]!;
}

/** Sets page breaks before the given bars, and removes all others. */
function setPageBreaks(score: Score, breakIndexes: number[]): Score {
  const parts = score.parts.map((part) => ({
    ...part,
    bars: part.bars.map((bar, index) => {
      const hasBreakWithin = (count = 0) =>
        breakIndexes.some((breakIndex) => index < breakIndex && breakIndex < index + count);
      const children = bar.element.children
        .filter(({ name }) => name !== 'print')
        .map((child) => (child.name === 'attributes' ? withoutRests(child, hasBreakWithin) : child));
      const pageBreak = breakIndexes.includes(index) ? [createXmlElement('print', [], { 'new-page': 'yes' })] : [];
      return { ...bar, element: { ...bar.element, children: [...pageBreak, ...children] } };
    }),
  }));
  return { ...score, parts };
}

/** Removes a multi-bar rest with a page break in it, so that its bars are drawn one by one. */
const withoutRests = (attributes: XmlElement, hasBreakWithin: (count?: number) => boolean) =>
  findAllAtPath(attributes, 'measure-style', 'multiple-rest').some(({ text }) => hasBreakWithin(parseNumber(text)))
    ? withoutElements(attributes, ({ name }) => name === 'multiple-rest')
    : attributes;
