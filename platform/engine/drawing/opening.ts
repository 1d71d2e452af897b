/**
 * The page in view, made from the bars at its place alone, before all others are laid out. Lines and pages are filled from
 * the front, so at a score's beginning the rest doesn't change it; elsewhere it's nearly what the whole score will give.
 */

import type { VerovioToolkit } from 'verovio/esm';
import type { Score } from '../score/score';
import { element, getChildText, withoutElements, type XmlElement } from '../score/xml';
import { excerptOf } from './excerpt';
import { type Layout, type Pages, ScrollMode } from './layout';
import { CONTEXT_BARS, getBarsPerSection, drawSection } from './lineSections';
import { isLongScore, countStaves } from './longScores';
import { addPageHeader } from './pageHeader';
import { getBarsByPage, renumberBars, drawPage, loadScore } from './toolkit';

/** The number of pages is a guess. */
export interface Opening extends Pages {
  /** From 1. */
  page: number;
  /** Its first bar, and the first one behind it. */
  span: [from: number, to: number];
  svg: string;
  /** The whole score takes its time. */
  isSlow: boolean;
}

/** A score that need not be read to its end. */
export interface Beginning {
  /** Of the whole score. */
  barCount: number;
  /** So many bars of it, or more. */
  read(count: number): Score;
}

/** Square px that a bar of one staff takes at least, as a rule, for a note size of 1. */
const BAR_AREA = 45;
/** The first page is settled when so many bars stand behind it. */
const BARS_BEHIND = 4;
/** Read and not drawn: an ending or a rest of several bars has to be seen to its end. */
const BARS_AHEAD = 40;

/** From the bar `wanted` on. Nothing for a score that is laid out as quickly as a whole. `guess` is an earlier number of pages. */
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
    const score = excerptOf(beginning.read(bar + count + BARS_AHEAD), bar, bar + count + BARS_AHEAD);
    loadScore(toolkit, bar ? asLaterPage(score, layout) : score, layout, Math.min(count, barCount - bar));
    const behind = getBarsByPage(toolkit).slice(1).flat();
    if (behind.length < BARS_BEHIND && bar + count < barCount) continue;
    const svg = renumberBars(bar, drawPage(toolkit, 1));
    const shown = behind[0] ?? barCount - bar;
    const pages = guess ?? Math.ceil(barCount / shown);
    const page = bar ? Math.min(pages, Math.max(2, Math.round((bar / barCount) * pages) + 1)) : 1;
    return { svg: bar ? svg : addPageHeader(svg, score.info), span: [bar, bar + shown], pages, page, isSlow };
  }
  return undefined;
}

/** Without the title, and with the short names of the parts. Who plays alone has none. */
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
  children: [element('part-name', getChildText(head, 'part-abbreviation')), ...withoutName(head).children],
});
