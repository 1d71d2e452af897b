/**
 * Draws only the page in view, before the whole score is laid out. Verovio fills lines and pages from the start of the
 * score, so the first page already has its final layout. Later pages look similar to their final layout.
 */

import type { VerovioToolkit } from 'verovio/esm';
import type { Score } from '../score/score';
import { createXmlElement, getChildText, withoutElements, type XmlElement } from '../score/xml';
import { getExcerpt } from './excerpt';
import { type Layout, type Pages, ScrollMode } from './layout';
import { CONTEXT_BARS, getBarsPerSection, drawSection } from './lineSections';
import { isLongScore, countStaves } from './longScores';
import { addPageHeader } from './pageHeader';
import { getBarsByPage, shiftBarIds, drawPage, loadScore } from './toolkit';

/** A page that is drawn before the whole score is laid out. The number of pages is an estimate. */
export interface Opening extends Pages {
  /** Page number, from 1. */
  page: number;
  /** Index of the first bar on the page, and of the first bar after the page. */
  span: [from: number, to: number];
  svg: string;
  /** Whether laying out the whole score is slow. */
  isSlow: boolean;
}

/** A score that has been read either completely or only as far as needed. */
export interface Beginning {
  /** Number of bars in the whole score. */
  barCount: number;
  /** Returns the first `count` bars, or more. */
  read(count: number): Score;
}

/** Area of a small bar on one staff, in square px for a note size of 1. */
const BAR_AREA = 45;
/** Number of bars that have to follow a page before it's certain where the page ends. */
const BARS_BEHIND = 4;
/** Number of bars to read beyond the drawn ones, because an ending or a multi-bar rest may continue there. */
const BARS_AHEAD = 40;

/**
 * Draws only the page that shows the bar `wanted`. Returns undefined if the whole score can be laid out just as fast.
 * `guess` is the last known number of pages.
 */
export function drawPageInView(
  toolkit: VerovioToolkit,
  beginning: Beginning,
  layout: Layout,
  wanted: number,
  guess?: number,
): Opening | undefined {
  const { width, height, noteSize, visibleParts } = layout;
  const { barCount } = beginning;
  const bar = Math.min(wanted, barCount - 1);
  const first = beginning.read(1);
  const staves = countStaves(first, visibleParts);
  const isSlow = isLongScore(barCount, staves);
  const isOneLine = layout.scrollMode === ScrollMode.horizontal;
  if (!isSlow && (bar || isOneLine)) return undefined;

  if (isOneLine) {
    const count = getBarsPerSection(first, layout);
    const section = Math.floor(bar / count);
    const svg = drawSection(toolkit, beginning.read(bar + count + CONTEXT_BARS), layout, section);
    const span: [number, number] = [section * count, (section + 1) * count];
    return { svg, span, pages: Math.ceil(barCount / count), page: section + 1, isSlow: false };
  }

  const usual = Math.ceil((width * height) / (BAR_AREA * noteSize ** 2 * staves));
  for (let count = usual + BARS_BEHIND; count < barCount / 2; count *= 2) {
    const score = getExcerpt(beginning.read(bar + count + BARS_AHEAD), bar, bar + count + BARS_AHEAD);
    loadScore(toolkit, bar ? asLaterPage(score, layout) : score, layout, Math.min(count, barCount - bar));
    const behind = getBarsByPage(toolkit).slice(1).flat();
    if (behind.length < BARS_BEHIND && bar + count < barCount) continue;
    const svg = shiftBarIds(bar, drawPage(toolkit, 1));
    const shown = behind[0] ?? barCount - bar;
    const pages = guess ?? Math.ceil(barCount / shown);
    const page = bar ? Math.min(pages, Math.max(2, Math.round((bar / barCount) * pages) + 1)) : 1;
    return { svg: bar ? svg : addPageHeader(svg, score.info), span: [bar, bar + shown], pages, page, isSlow };
  }
  return undefined;
}

/** Removes the title and uses the short names of the parts, as on later pages. A single part has no name there. */
function asLaterPage(score: Score, { visibleParts }: Layout): Score {
  const isAlone = (visibleParts.length || score.parts.length) === 1;
  const short = new Map(score.parts.map(({ head }) => [head, isAlone ? withoutName(head) : withShortName(head)]));
  const children = score.root.children.map((inner) =>
    inner.name === 'part-list'
      ? { ...inner, children: inner.children.map((entry) => short.get(entry) ?? entry) }
      : inner,
  );
  const parts = score.parts.map((part) => ({ ...part, head: short.get(part.head)! }));
  return { ...score, parts, root: { ...score.root, children }, info: { ...score.info, title: '' } };
}

const withoutName = (head: XmlElement) => withoutElements(head, ({ name }) => name.startsWith('part-name'));

const withShortName = (head: XmlElement): XmlElement => ({
  ...head,
  children: [createXmlElement('part-name', getChildText(head, 'part-abbreviation')), ...withoutName(head).children],
});
