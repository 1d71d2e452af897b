/** Makes the files of the seed's scores. Slow: the service has it done in a thread of its own. */
import { engrave, mp3File, midiFile, pdfFile, writeScoreFile } from '@platform/engine/files';
import { clefOf } from './seed/music/directions';
import { musicXml } from './seed/music/musicXml';
import type { Piece } from './seed/music/notation';
import { seedScores } from './seed/scores';
import { pieceOf } from './seed/scoreXml';

export type ScoreFile = 'vlpz' | 'pdf' | 'mid' | 'mp3' | 'thumbnail';
export type Job = { id: number; file: ScoreFile };

/** Seconds: sound takes the thread a second for every minute. */
const LONGEST_SOUND = 120;

export async function make({ id, file }: Job): Promise<Uint8Array> {
  const score = seedScores.find((each) => each.id === id);
  if (!score) throw new Error(`no score ${id}`);
  const piece = pieceOf(score);
  if (file === 'thumbnail') return drawThumbnail(piece);
  const xml = musicXml(piece);
  if (file === 'vlpz') return writeScoreFile(xml);
  const engraving = await engrave(xml);
  if (file === 'pdf') return pdfFile(engraving);
  if (file === 'mid') return midiFile(engraving);
  return mp3File(engraving, { to: Math.min(engraving.duration, LONGEST_SOUND) });
}

/** In the shape of a page, with notes big enough for a list. */
const CARD = { width: 360, height: 504, margins: { top: 0, right: 22, bottom: 0, left: 22 } };

async function drawThumbnail(piece: Piece): Promise<Uint8Array> {
  const staves = piece.parts.reduce((sum, part) => sum + part.staves.length, 0);
  const noteSize = [18, 18, 18, 13, 11, 11, 11][staves] ?? 9;
  const bars = 3 + Math.ceil(12 / staves); // a few more than there is room for
  const { pages } = await engrave(musicXml(openingOf(piece, bars)), { ...CARD, noteSize });
  return new TextEncoder().encode(onPaper(pages[0]!));
}

/** The notes alone: texts would be too small to read. */
function openingOf(piece: Piece, count: number): Piece {
  return {
    ...piece,
    title: '',
    composer: '',
    tempo: undefined,
    bars: piece.bars.slice(0, count),
    parts: piece.parts.map((part) => ({
      ...part,
      name: '',
      short: '',
      staves: part.staves.map((voices) =>
        voices.map((voice) =>
          voice.slice(0, count).map((bar) => bar.map((note) => ({ ...note, lyrics: [], directions: note.directions.filter(clefOf) }))),
        ),
      ),
    })),
  };
}

/** A viewer without a page of its own draws it on white. */
const onPaper = (svg: string) => svg.replace(/(<svg[^>]*>)/, '$1<rect width="100%" height="100%" fill="#fff"/>');
