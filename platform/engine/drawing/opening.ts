/** The first page, made from the first bars alone: lines and pages are filled from the front, so the rest doesn't change it. */

import type { VerovioToolkit } from 'verovio/esm';
import { FirstBars } from '../score/firstBars';
import type { Score } from '../score/score';
import { type Layout, type Pages, ScrollMode } from './layout';
import { barsOfStretch, cutLine, widthOf } from './lineStretches';
import { withHeader } from './pageHeader';
import { barsByPage, barsDrawnIn, draw, loadScore } from './toolkit';

/** The number of pages is a guess. */
export interface Opening extends Pages {
  svg: string;
  /** Laying out all of it will take long enough to be felt. */
  isLong: boolean;
}

/** Square px that a bar of one staff takes at least, as a rule, for a note size of 1. */
const BAR_AREA = 45;
/** The first page is settled when so many bars stand behind it. */
const BARS_BEHIND = 4;
/** Read and not drawn: an ending or a rest of several bars has to be seen to its end. */
const BARS_AHEAD = 40;
/** Bars times staves. */
const LONG = 600;

/**
 * Nothing for a score that is laid out as quickly as a whole. In one line a later bar may ask for more room between two
 * staves and so move them, which only a long wait is worse than.
 */
export function openingOf(toolkit: VerovioToolkit, xml: string, layout: Layout): Opening | undefined {
  const { width, height, noteSize, visibleParts } = layout;
  const first = new FirstBars(xml);
  const staves = stavesOf(first.read(1), visibleParts);
  const isLong = first.barCount * staves >= LONG;
  const isOneLine = layout.scrollMode === ScrollMode.horizontal;
  if (isOneLine && !isLong) return undefined;

  const guess = isOneLine ? barsOfStretch(layout) : Math.ceil((width * height) / (BAR_AREA * noteSize ** 2 * staves));
  for (let count = guess + BARS_BEHIND; count < first.barCount / 2; count *= 2) {
    const score = first.read(count + BARS_AHEAD);
    loadScore(toolkit, score, layout, count);
    const stretches = isOneLine ? cutLine(draw(toolkit, 1), layout) : undefined;
    const behind = (stretches?.map(barsDrawnIn) ?? barsByPage(toolkit)).slice(1).flat();
    if (behind.length < BARS_BEHIND) continue;
    const svg = stretches?.[0] ?? withHeader(draw(toolkit, 1), score.info);
    const pages = Math.ceil(first.barCount / behind[0]!);
    return { svg, pages, widths: stretches && Array<number>(pages).fill(widthOf(svg)), isLong };
  }
  return undefined;
}

function stavesOf({ parts }: Score, visibleParts: number[]): number {
  const drawn = parts.filter((_, id) => !visibleParts.length || visibleParts.includes(id));
  const staves = drawn.map(({ bars }) => Math.max(0, ...bars[0]!.notes.map(({ staff }) => staff)) + 1);
  return staves.reduce((sum, count) => sum + count, 0) || 1;
}
