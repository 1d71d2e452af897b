import { arrange, playedBy } from './arrange';
import { throwDice } from './diceGame';
import type { InstrumentName } from './instruments';
import type { Piece } from './notation';
import { findPiece } from './pieces';
import { transposed } from './transpose';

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

export function writeNotes({ piece: name, players, key, feel }: Notes): Piece {
  const [, form, dice] = /^(polonaise|nocturne) (\d+)$/.exec(name) ?? [];
  const original = form ? throwDice(form as 'polonaise' | 'nocturne', Number(dice)) : findPiece(name);
  const piece = key ? transposed(original, key) : original;
  if (!players) return piece;
  return piece.harmonies && feel !== 'written' ? arrange(piece, players, feel) : playedBy(piece, players);
}
