/** Creates the files of scores. This is slow, so `enableEngraverThreads` moves it to worker threads. */

import { engrave, createMp3File, createMidiFile, createPdfFile, packScoreFile } from '@platform/engine/files';
import { writeMusicXml } from '../../seed/music/musicXml';
import type { Piece } from '../../seed/music/notation';
import { buildScorePiece } from '../../seed/scorePiece';
import { allSeedScores } from '../../seed/scores';

export type ScoreFile = 'vlpz' | 'pdf' | 'mid' | 'mp3' | 'sheet';
export type Job = { id: number; file: ScoreFile };

/** Layout for screens, with two or three bars per line. Readable on a phone in portrait. */
const SCREEN = { width: 480, noteSize: 14, scrollMode: 1, margins: { top: 10, right: 10, bottom: 10, left: 10 } };

export async function makeScoreFile({ id, file }: Job): Promise<Uint8Array> {
  const score = allSeedScores.find((each) => each.id === id);
  if (!score) throw new Error(`Score ${id} doesn't exist`);
  const piece = buildScorePiece(score);
  if (file === 'sheet') return drawSheet(piece);
  const xml = writeMusicXml(piece);
  if (file === 'vlpz') return packScoreFile(xml);
  const engraving = await engrave(xml);
  if (file === 'pdf') return createPdfFile(engraving);
  if (file === 'mid') return createMidiFile(engraving);
  return createMp3File(engraving);
}

/** Draws a score as one long page. It has no title, because the web page around it shows one. */
async function drawSheet(piece: Piece): Promise<Uint8Array> {
  const { pages } = await engrave(writeMusicXml({ ...piece, title: '', composer: '' }), SCREEN);
  return new TextEncoder().encode(pages[0]);
}
