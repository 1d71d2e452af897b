import { arrangeMelody, changeInstruments } from './arrange';
import { composeByDice } from './diceGame';
import type { InstrumentName } from './instruments';
import type { Piece } from './notation';
import { findPiece } from './pieces';
import { transposePiece } from './transpose';

/** Where a score's notes come from, and what was done to them. */
export type Notes = {
  /** A text in pieces/, or a throw of the dice: "polonaise 12". */
  piece: string;
  /** Absent: as the piece has it. */
  players?: InstrumentName[];
  key?: string;
  /** Another way to accompany it. "written" gives the players the notes as they are. */
  feel?: string;
};

export function buildPiece({ piece: name, players, key, feel }: Notes): Piece {
  const [, form, dice] = /^(polonaise|nocturne) (\d+)$/.exec(name) ?? [];
  const original = form ? composeByDice(form as 'polonaise' | 'nocturne', Number(dice)) : findPiece(name);
  const piece = key ? transposePiece(original, key) : original;
  if (!players) return piece;
  return piece.harmonies && feel !== 'written'
    ? arrangeMelody(piece, players, feel)
    : changeInstruments(piece, players);
}
