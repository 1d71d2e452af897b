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
export interface SinglePage extends Pages {
  /** Page number, from 1. */
  page: number;
  /** Index of the first bar on the page, and of the first bar after the page. */
  span: [from: number, to: number];
  svg: string;
  /** Whether laying out the whole score is slow. */
  isSlow: boolean;
}

/** A score that has been read either completely or only as far as needed. */
export interface ScoreReader {
  /** Number of bars in the whole score. */
  barCount: number;
  /** Returns the first `count` bars, or more. */
  read(count: number): Score;
}

/** Area of a small bar on one staff, in square px for a note size of 1. */
const BAR_AREA = 45;
/** Number of bars that have to follow a page before it's certain where the page ends. */
const MIN_FOLLOWING_BARS = 4;
/** Number of bars to read beyond the drawn ones, because an ending or a multi-bar rest may continue there. */
const LOOKAHEAD_BARS = 40;

/**
 * Draws only the page that shows `requestedBarIndex`. Returns undefined if the whole score can be laid out just as
 * fast. `knownPageCount` can be an earlier estimate.
 */
export function drawPageInView(
  toolkit: VerovioToolkit,
  reader: ScoreReader,
  layout: Layout,
  requestedBarIndex: number,
  knownPageCount?: number,
): SinglePage | undefined {
  const { width, height, noteSize, visibleParts } = layout;
  const { barCount } = reader;
  const barIndex = Math.min(requestedBarIndex, barCount - 1);
  const partialScore = reader.read(1);
  const staffCount = countStaves(partialScore, visibleParts);
  const isLong = isLongScore(barCount, staffCount);
  const isEndlessLine = layout.scrollMode === ScrollMode.horizontal;
  if (!isLong && (barIndex || isEndlessLine)) return undefined;

  if (isEndlessLine) {
    const barsPerSection = getBarsPerSection(partialScore, layout);
    const sectionIndex = Math.floor(barIndex / barsPerSection);
    const svg = drawSection(toolkit, reader.read(barIndex + barsPerSection + CONTEXT_BARS), layout, sectionIndex);
    const span: [number, number] = [sectionIndex * barsPerSection, (sectionIndex + 1) * barsPerSection];
    return { svg, span, pageCount: Math.ceil(barCount / barsPerSection), page: sectionIndex + 1, isSlow: false };
  }

  const estimatedBarsOnPage = Math.ceil((width * height) / (BAR_AREA * noteSize ** 2 * staffCount));
  for (let drawnBarCount = estimatedBarsOnPage + MIN_FOLLOWING_BARS; drawnBarCount < barCount / 2; drawnBarCount *= 2) {
    const excerpt = getExcerpt(
      reader.read(barIndex + drawnBarCount + LOOKAHEAD_BARS),
      barIndex,
      barIndex + drawnBarCount + LOOKAHEAD_BARS,
    );
    loadScore(
      toolkit,
      barIndex ? formatAsLaterPage(excerpt, layout) : excerpt,
      layout,
      Math.min(drawnBarCount, barCount - barIndex),
    );
    const followingBarIndexes = getBarsByPage(toolkit).slice(1).flat();
    if (followingBarIndexes.length < MIN_FOLLOWING_BARS && barIndex + drawnBarCount < barCount) continue;
    const svg = shiftBarIds(barIndex, drawPage(toolkit, 1));
    const barCountOnPage = followingBarIndexes[0] ?? barCount - barIndex;
    const pageCount = knownPageCount ?? Math.ceil(barCount / barCountOnPage);
    const page = barIndex ? Math.min(pageCount, Math.max(2, Math.round((barIndex / barCount) * pageCount) + 1)) : 1;
    return {
      svg: barIndex ? svg : addPageHeader(svg, excerpt.info),
      span: [barIndex, barIndex + barCountOnPage],
      pageCount,
      page,
      isSlow: isLong,
    };
  }
  return undefined;
}

/** Removes the title and uses the short names of the parts, as on later pages. A single part has no name there. */
function formatAsLaterPage(score: Score, { visibleParts }: Layout): Score {
  const showsSinglePart = (visibleParts.length || score.parts.length) === 1;
  const replacements = new Map(
    score.parts.map(({ listEntry }) => [
      listEntry,
      showsSinglePart ? withoutName(listEntry) : withShortName(listEntry),
    ]),
  );
  const children = score.root.children.map((child) =>
    child.name === 'part-list'
      ? { ...child, children: child.children.map((entry) => replacements.get(entry) ?? entry) }
      : child,
  );
  const parts = score.parts.map((part) => ({ ...part, listEntry: replacements.get(part.listEntry)! }));
  return { ...score, parts, root: { ...score.root, children }, info: { ...score.info, title: '' } };
}

const withoutName = (listEntry: XmlElement) => withoutElements(listEntry, ({ name }) => name.startsWith('part-name'));

const withShortName = (listEntry: XmlElement): XmlElement => ({
  ...listEntry,
  children: [
    createXmlElement('part-name', getChildText(listEntry, 'part-abbreviation')),
    ...withoutName(listEntry).children,
  ],
});
