/** What is asked of a Verovio toolkit, whether it holds a whole score or its first bars. */

import type { VerovioToolkit } from 'verovio/esm';
import type { ScoreInfo } from '../score/scoreInfo';
import { barIndex } from './cleanDocument';
import { type Layout, pageFormat } from './layout';
import { roomBelowTitle } from './pageHeader';
import { transposeOption } from './transposition';

/** The same score gets the same ids whenever it's loaded. */
const ID_SEED = 1;

export const optionsOf = (layout: Layout, info: ScoreInfo) => ({
  ...pageFormat(layout),
  bottomMarginHeader: roomBelowTitle(info),
  transpose: transposeOption(info.key, layout.transpose),
});

/** Left to itself Verovio would guess the format, and read others that can bring pictures and scripts along. */
export function load(toolkit: VerovioToolkit, xml: string, inputFrom = 'musicxml') {
  toolkit.setOptions({ inputFrom, xmlIdSeed: ID_SEED });
  if (!toolkit.loadData(xml)) throw new Error('score not readable');
}

/** Verovio sets an ending's bracket above every group of staves, and has no option against it: the top one is kept. */
export const draw = (toolkit: VerovioToolkit, page: number) =>
  toolkit.renderToSVG(page).replace(/(?<=<\/g>)<g class="voltaBracket">.*?<\/g>/gs, '');

const barsIn = (text: string, pattern: RegExp) => [...text.matchAll(pattern)].map(([, id = '']) => barIndex(id));

export const barsDrawnIn = (svg: string) => barsIn(svg, /<g id="(\w+)" class="measure"/g);

/** Read from the whole score at once: asking for each bar takes ten times as long. */
export const barsByPage = (toolkit: VerovioToolkit): number[][] =>
  toolkit
    .getMEI({ scoreBased: false })
    .split('<page ')
    .slice(1)
    .map((page) => barsIn(page, /<measure [^>]*xml:id="([^"]+)"/g));
