/** Makes the files of the seed's scores. Slow: the service has it done in a thread of its own. */

import { engrave, createMp3File, createMidiFile, createPdfFile, writeScoreFile } from '@platform/engine/files';
import { writeMusicXml } from '../../seed/music/musicXml';
import type { Piece } from '../../seed/music/notation';
import { buildScorePiece } from '../../seed/scorePiece';
import { seedScores } from '../../seed/scores';

export type ScoreFile = 'vlpz' | 'pdf' | 'mid' | 'mp3' | 'sheet';
export type Job = { id: number; file: ScoreFile };

/** Two or three bars a line, big enough for a phone held upright. */
const SCREEN = { width: 480, noteSize: 14, scrollMode: 1, margins: { top: 10, right: 10, bottom: 10, left: 10 } };

export async function makeScoreFile({ id, file }: Job): Promise<Uint8Array> {
  const score = seedScores.find((each) => each.id === id);
  if (!score) throw new Error(`no score ${id}`);
  const piece = buildScorePiece(score);
  if (file === 'sheet') return drawSheet(piece);
  const xml = writeMusicXml(piece);
  if (file === 'vlpz') return writeScoreFile(xml);
  const engraving = await engrave(xml);
  if (file === 'pdf') return createPdfFile(engraving);
  if (file === 'mid') return createMidiFile(engraving);
  return createMp3File(engraving);
}

/** One long page for a screen, under a heading of its own. */
async function drawSheet(piece: Piece): Promise<Uint8Array> {
  const { pages } = await engrave(writeMusicXml({ ...piece, title: '', composer: '' }), SCREEN);
  return new TextEncoder().encode(pages[0]);
}
