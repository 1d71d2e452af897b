/**
 * The engine's interface for programs without a screen: the catalogue service makes its files here.
 *
 *     const score = await engrave(xml);
 *     writeScoreFile(xml); score.pages[0]; createMidiFile(score); await mp3File(score);
 */

import { readFile } from 'node:fs/promises';
import * as library from 'verovio/esm';
import createModule from 'verovio/wasm';
import { type Layout, PRINT_LAYOUT } from './drawing/layout';
import { Notation } from './drawing/notation';
import { writeMidi } from './export/midiFile';
import { writeMp3 } from './export/mp3File';
import { writePdf } from './export/pdf';
import { findMusicSigns } from './export/pdfTexts';
import { renderAudio, type RenderOptions } from './export/renderAudio';
import { writeWav } from './export/wavFile';
import { readScore } from './score/score';
import type { ScoreInfo } from './score/scoreInfo';
import type { Timeline } from './sound/timeline';

export { readScoreFile, writeScoreFile } from './score/scoreFile';
/** Title, composer, key and parts at once, without drawing. */
export const scoreInfo = (xml: string) => readScore(xml).info;

export interface Engraving {
  /** Title, composer, key (-7 to 7) and parts. */
  info: ScoreInfo;
  /** Written bars; a repeated one counts once. */
  measures: number;
  /** Seconds, repeats included. */
  duration: number;
  /** An SVG for each page of A4; its texts are text, so a font is needed where it's shown. */
  pages: string[];
  timeline: Timeline;
}

let starting: Promise<Notation> | undefined;
const startNotation = () => (starting ??= createModule().then((module) => new Notation({ module, library })));

/** Draws MusicXML and works out what sounds. Rejects when it is no score. `layout` changes size and format. */
export async function engrave(xml: string, layout: Partial<Layout> = {}): Promise<Engraving> {
  const notation = await startNotation();
  const info = notation.read(xml);
  const { pages } = notation.layout({ ...PRINT_LAYOUT, ...layout });
  const timeline = notation.timeline();
  return {
    info,
    measures: new Set(timeline.bars.map((bar) => bar.index)).size,
    duration: timeline.duration,
    pages: Array.from({ length: pages }, (_, page) => notation.svg(page + 1)),
    timeline,
  };
}

/** On A4, with the pages as `engrave` draws them by default. */
export async function createPdfFile({ pages }: Engraving) {
  const notation = await startNotation();
  return writePdf(pages, notation.glyphs(findMusicSigns(pages)), (font) => readFile(`assets/fonts/${font}`));
}

type Sounding = Pick<Engraving, 'timeline' | 'info'>;

export const createMidiFile = ({ timeline, info }: Sounding) => writeMidi(timeline, info);

/** `options.to` ends it after so many seconds of the score. */
export const createMp3File = async (score: Sounding, options?: RenderOptions) => writeMp3(await audio(score, options));

export const createWavFile = async (score: Sounding, options?: RenderOptions) => writeWav(await audio(score, options));

async function audio({ timeline, info }: Sounding, options?: RenderOptions) {
  const soundfont = await readFile('assets/default_font.sf2');
  return renderAudio(timeline, info, new Uint8Array(soundfont).buffer, options);
}
