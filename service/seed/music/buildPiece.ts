import { arrangeMelody, changeInstruments } from './arrange';
import { composeByDice } from './diceGame';
import type { InstrumentName } from './instruments';
import type { Piece } from './notation';
import { loadPiece } from './pieces';
import { transposePiece } from './transpose';

/** The piece that a score is based on, and how it's arranged. */
export type Notes = {
  /** Name of a file in `pieces/`, or of a piece from the dice game, such as "polonaise 12". */
  piece: string;
  /** Instruments, if they differ from those of the piece. */
  players?: InstrumentName[];
  key?: string;
  /** Style of the accompaniment, if it differs from that of the piece. "written" only changes the instruments. */
  feel?: string;
};

export function buildPiece({ piece: name, players, key, feel }: Notes): Piece {
  const [, form, dice] = /^(polonaise|nocturne) (\d+)$/.exec(name) ?? [];
  const original = form ? composeByDice(form as 'polonaise' | 'nocturne', Number(dice)) : loadPiece(name);
  const piece = key ? transposePiece(original, key) : original;
  if (!players) return piece;
  return piece.harmonies && feel !== 'written'
    ? arrangeMelody(piece, players, feel)
    : changeInstruments(piece, players);
}
