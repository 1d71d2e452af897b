/** Exports scores as PDF, MIDI, MP3 and SVG. This is slow, so `enableEngraverThreads` moves it to worker threads. */

import { readFile } from 'node:fs/promises';
import { engrave, createMp3File, createMidiFile, createPdfFile, readScoreFile } from '@platform/engine/files';
import { readSeedScoreFile } from '../../seed/scores';

export type ExportFormat = 'pdf' | 'mid' | 'mp3' | 'svg';
export type Job = { id: number; format: ExportFormat };

/** Layout for screens, with two or three bars per line. Readable on a phone in portrait. */
const SCREEN_LAYOUT = {
  width: 480,
  noteSize: 14,
  scrollMode: 1,
  margins: { top: 10, right: 10, bottom: 10, left: 10 },
};

export async function createExport({ id, format }: Job): Promise<Uint8Array> {
  const xml = readScoreFile(await readSeedScoreFile(id));
  if (format === 'svg') return drawSheet(xml);
  const engraving = await engrave(xml);
  if (format === 'pdf') return createPdfFile(engraving);
  if (format === 'mid') return createMidiFile(engraving);
  return createMp3File(engraving);
}

/**
 * Draws a score as one long page. It has no title, because the web page around it shows one. Names of parts and lyrics
 * bring their own font, because the layout is calculated for the widths of Times, which many devices don't have.
 */
async function drawSheet(xml: string): Promise<Uint8Array> {
  const { pages } = await engrave(xml.replace(/<(work|movement-title|identification)>.*?<\/\1>/gs, ''), SCREEN_LAYOUT);
  const font = await readFile('assets/fonts/tinos-latin-400-normal.woff2', 'base64');
  const style =
    `<style>@font-face{font-family:Tinos;src:url(data:font/woff2;base64,${font})}` +
    '.label,.labelAbbr,.verse{font-family:Tinos,Times,serif}</style>';
  return new TextEncoder().encode(pages[0]!.replace('<defs>', `${style}<defs>`));
}
