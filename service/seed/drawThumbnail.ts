/** Draws the thumbnail that lists show for a score: its first bars. */

import { engrave } from '@platform/engine/files';
import { readClefChange } from './music/directions';
import { writeMusicXml } from './music/musicXml';
import type { Piece } from './music/notation';

/** Layout of a thumbnail. It has the proportions of a page, but larger notes, which are readable in a list. */
const CARD = { width: 360, height: 504, margins: { top: 0, right: 22, bottom: 0, left: 22 } };

export async function drawThumbnail(piece: Piece): Promise<string> {
  const staves = piece.parts.reduce((sum, part) => sum + part.staves.length, 0);
  const noteSize = [18, 18, 18, 13, 11, 11, 11][staves] ?? 9;
  const bars = 3 + Math.ceil(12 / staves); // a few more than fit
  const { pages } = await engrave(writeMusicXml(openingOf(piece, bars)), { ...CARD, noteSize });
  return onPaper(pages[0]!);
}

/** Returns the first bars without texts, which would be too small to read. */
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
          voice
            .slice(0, count)
            .map((bar) =>
              bar.map((note) => ({ ...note, lyrics: [], directions: note.directions.filter(readClefChange) })),
            ),
        ),
      ),
    })),
  };
}

/** Adds a white background, since some viewers have none, and removes unused ids and classes. */
function onPaper(svg: string): string {
  const [, drawing = ''] = / id="(\w+)">/.exec(svg) ?? [];
  return svg
    .replaceAll(`-${drawing}`, '')
    .replace(/<desc>.*?<\/desc>/, '')
    .replace(/ id="(?!E\w{3}")[^"]*"/g, '')
    .replace(/ class="(?!staff")[^"]*"/g, '')
    .replace(/<style.*?<\/style>/, '<style>path,polygon,ellipse{stroke:currentColor}</style>')
    .replace(/(<svg[^>]*>)/, '$1<rect width="100%" height="100%" fill="#fff"/>');
}
