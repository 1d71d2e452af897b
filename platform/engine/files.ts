/**
 * The engine's interface for Node. The catalog service uses it to create its files.
 *
 *     const score = await engrave(readScoreFile(bytes));
 *     score.pages[0]; createMidiFile(score); await createMp3File(score);
 */

import { readFile } from 'node:fs/promises';
import * as library from 'verovio/esm';
import createModule from 'verovio/wasm';
import { type Layout, PRINT_LAYOUT } from './drawing/layout';
import { Notation } from './drawing/notation';
import { encodeMidi } from './export/midiFile';
import { encodeMp3 } from './export/mp3File';
import { convertSvgToPdf } from './export/pdf';
import { findMusicSymbols } from './export/pdfTexts';
import { renderAudio, type RenderOptions } from './export/renderAudio';
import { encodeWav } from './export/wavFile';
import { readScore } from './score/score';
import type { ScoreInfo } from './score/scoreInfo';
import type { Timeline } from './sound/timeline';

export { readScoreFile } from './score/scoreFile';
/** Reads the title, composer, key and parts of a score without drawing it. */
export const scoreInfo = (xml: string) => readScore(xml).info;

export interface Engraving {
  /** Title, composer, key (-7 to 7) and parts. */
  info: ScoreInfo;
  /** Number of bars. Repeated bars count once. */
  measures: number;
  /** In seconds, including repeats. */
  duration: number;
  /** One SVG per page, A4 by default. Its texts aren't converted to outlines, so viewers need a font for them. */
  pages: string[];
  timeline: Timeline;
}

let notationPromise: Promise<Notation> | undefined;
const startNotation = () => (notationPromise ??= createModule().then((module) => new Notation({ module, library })));

/** Draws a score and creates its timeline. Rejects if `xml` isn't a score. `layout` overrides the default A4 layout. */
export async function engrave(xml: string, layout: Partial<Layout> = {}): Promise<Engraving> {
  const notation = await startNotation();
  const info = notation.read(xml);
  const { pageCount } = notation.layout({ ...PRINT_LAYOUT, ...layout });
  const timeline = notation.timeline();
  return {
    info,
    measures: new Set(timeline.bars.map((bar) => bar.index)).size,
    duration: timeline.duration,
    pages: Array.from({ length: pageCount }, (_, page) => notation.svg(page + 1)),
    timeline,
  };
}

/** Creates an A4 PDF. The pages must have the proportions of A4, as in the default layout of `engrave`. */
export async function createPdfFile({ pages }: Engraving) {
  const notation = await startNotation();
  return convertSvgToPdf(pages, notation.glyphs(findMusicSymbols(pages)), (fileName) =>
    readFile(`assets/fonts/${fileName}`),
  );
}

type PlayableScore = Pick<Engraving, 'timeline' | 'info'>;

export const createMidiFile = ({ timeline, info }: PlayableScore) => encodeMidi(timeline, info);

export const createMp3File = async (score: PlayableScore, options?: RenderOptions) =>
  encodeMp3(await renderScoreAudio(score, options));

export const createWavFile = async (score: PlayableScore, options?: RenderOptions) =>
  encodeWav(await renderScoreAudio(score, options));

async function renderScoreAudio({ timeline, info }: PlayableScore, options?: RenderOptions) {
  const soundfont = await readFile('assets/default_font.sf2');
  return renderAudio(timeline, info, new Uint8Array(soundfont).buffer, options);
}
