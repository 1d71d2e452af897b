/** Loads scores and excerpts into a Verovio toolkit, and reads the results. */

import type { VerovioToolkit } from 'verovio/esm';
import type { Score } from '../score/score';
import { parseBarId } from './barIds';
import { createVerovioDocument } from './createVerovioDocument';
import { insertKeyChanges } from './keySignatures';
import { fitStavesOnPage, type Layout, getPageOptions } from './layout';
import { countStaves } from './longScores';
import { getSpaceBelowTitle } from './pageHeader';

/** Fixed, so that a score gets the same ids each time it's loaded. */
const ID_SEED = 1;

export const getVerovioOptions = (layout: Layout, score: Score) => ({
  ...getPageOptions(fitStavesOnPage(countStaves(score, layout.visibleParts), layout)),
  bottomMarginHeader: getSpaceBelowTitle(score.info),
});

/** Loads a document in a given format. Without one, Verovio would also read formats that allow images and scripts. */
export function loadXml(toolkit: VerovioToolkit, xml: string, inputFrom = 'musicxml') {
  toolkit.setOptions({ inputFrom, xmlIdSeed: ID_SEED });
  if (!toolkit.loadData(xml)) throw new Error('score not readable');
}

/** Loads a score for a layout, or only its first `barCount` bars. `extraOptions` override the layout's options. */
export function loadScore(toolkit: VerovioToolkit, score: Score, layout: Layout, barCount?: number, extraOptions = {}) {
  const options = { ...getVerovioOptions(layout, score), ...extraOptions };
  const { xml, staffKeyChanges } = createVerovioDocument(score, layout, barCount);
  toolkit.setOptions(staffKeyChanges.length ? { ...options, breaks: 'none' } : options);
  loadXml(toolkit, xml);
  if (!staffKeyChanges.length) return;
  const mei = insertKeyChanges(toolkit.getMEI({}), staffKeyChanges);
  toolkit.setOptions(options);
  loadXml(toolkit, mei, 'mei');
}

/** All brackets of an ending but the top one. Verovio always draws one above every group of staves. */
const REPEATED_BRACKETS = /(<\/g>)(<g class="voltaBracket">.*?<\/g>)+/gs;
/** Colors with an opacity. Score files put it first, but browsers expect it last and would make black transparent. */
const OPACITIES = /( (?:color|fill)="#)[\da-f]{2}([\da-f]{6}")/gi;

export const drawPage = (toolkit: VerovioToolkit, page: number) =>
  centerDrawing(toolkit.renderToSVG(page).replace(REPEATED_BRACKETS, '$1').replace(OPACITIES, '$1$2'));

const PAGE_SIZE = /viewBox="0 0 ([\d.]+) ([\d.]+)"/;
const DRAWING_SIZE = /(definition-scale"[^>]*viewBox="0 0 )(\d+) (\d+)/;
const DRAWING_START = /(page-margin" transform="translate\()(\d+)/;

/**
 * Centers a page that Verovio has shrunk because its staves are too tall. To do so, widens the drawing to the
 * proportions of the page, so that the same scale applies to everything in it.
 */
function centerDrawing(svg: string): string {
  const [, pageWidth, pageHeight] = PAGE_SIZE.exec(svg)?.map(Number) ?? [];
  const [, , width, height] = DRAWING_SIZE.exec(svg)?.map(Number) ?? [];
  if (!pageWidth || !pageHeight || !width || !height) return svg;
  const extraWidth = Math.round((height * pageWidth) / pageHeight) - width;
  // If nothing was shrunk, there is only a rounding difference.
  if (extraWidth < width / 1000) return svg;
  return svg
    .replace(DRAWING_SIZE, `$1${width + extraWidth} ${height}`)
    .replace(DRAWING_START, (_, start: string, x: string) => start + (Number(x) + Math.round(extraWidth / 2)));
}

/** Changes the bar ids of an excerpt, which start from 0, to those of the whole score. */
export const shiftBarIds = (offset: number, svg: string) =>
  svg.replace(
    /<g id="bar(\d+)" class="measure"/g,
    (_, index: string) => `<g id="bar${Number(index) + offset}" class="measure"`,
  );

const findBarIndexes = (text: string, pattern: RegExp) =>
  [...text.matchAll(pattern)].map(([, id = '']) => parseBarId(id));

export const getBarIndexesInSvg = (svg: string) => findBarIndexes(svg, /<g id="(\w+)" class="measure"/g);

/** Reads the bars of all pages at once, because a request for each bar takes ten times as long. */
export const getBarsByPage = (toolkit: VerovioToolkit): number[][] =>
  toolkit
    .getMEI({ scoreBased: false })
    .split('<page ')
    .slice(1)
    .map((page) => findBarIndexes(page, /<measure [^>]*xml:id="([^"]+)"/g));
