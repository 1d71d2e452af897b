/**
 * Composes polonaises and nocturnes with a musical dice game, as played in 1757. All polonaises have the same eight
 * chords, and so do all nocturnes. So their melodies can be combined freely, and can even exchange bars.
 */

import { type Piece, readPiece } from './notation';

/**
 * Everything except the two lists of melodies goes into the text of the piece. A new melody must
 * fit `chords` bar by bar, because bars are exchanged by position.
 */
type Form = {
  time: string;
  tempo: string;
  feel: string;
  chords: (mode: '' | 'm') => string;
  /** Melodies for the beginning and the end, with eight bars each. */
  outer: string[];
  /** Melodies for the middle part, with eight bars each. */
  middle: string[];
};

/**
 * The dominant G7 is the same in both modes, and only the chords on C and F change. With 'm', this
 * gives "Cm | G7 | G7 | Cm | Cm | Fm | G7 | Cm".
 */
const chords = (m: '' | 'm') => `C${m} | G7 | G7 | C${m} | C${m} | F${m} | G7 | C${m}`;

/**
 * The same strings serve major and minor, as only the key and the chords around them change. B is
 * written as `Bn` because G7 needs B natural, while the key signature of C minor has a flat there.
 */
const polonaise: Form = {
  time: '3/4',
  tempo: 'Alla polacca q=92',
  feel: 'polonaise',
  chords,
  outer: [
    "G5e E5s( F5) G5e' C6' G5' E5' | F5e D5s( E5) F5e' G5' F5' D5' | D5e Bn4s( C5) D5e' F5' D5' Bn4' | E5s( D5 C5 Bn4) C5q C5 | G5e E5s( F5) G5e' C6' Bn5' C6' | A5e F5s( G5) A5e' C6' A5' F5' | G5s( F5 E5 D5) Bn4e' D5' G5' F5' | E5s( F5 D5 E5) C5q C5",
    'E5q.( F5e) G5( E5) | D5q.( E5e) F5( D5) | Bn4q.( C5e) D5( Bn4) | C5e G4s( C5) E5q C5 | E5q.( G5e) C6( G5) | A5q.( G5e) F5( A5) | G5e( F5) D5( Bn4) G4( Bn4) | C5s( D5 E5 D5) C5q C5',
    "C5e G5s G5 G5e' E5' C5' E5' | D5e G5s G5 G5e' F5' D5' F5' | Bn4e F5s F5 F5e' D5' Bn4' G4' | C5e( E5) G5q C5 | C5e G5s G5 G5e' E5' G5' C6' | F5e C6s C6 C6e' A5' F5' A5' | G5e D5s( E5) F5e' D5' Bn4' D5' | C5s( E5 D5 Bn4) C5q C5",
    "C5s( D5 E5 F5) G5e' E5' C5' G5' | F5s( E5 D5 E5) F5e' D5' Bn4' F5' | D5s( C5 Bn4 C5) D5e' Bn4' G4' D5' | E5s( D5 C5 D5) E5q C5 | C5s( D5 E5 F5) G5e' C6' G5' E5' | F5s( G5 A5 G5) F5e' A5' C6' A5' | G5s( F5 E5 D5) F5e' D5' Bn4' G4' | C5s( G4 C5 E5) C5q C5",
    "G5e C6q> G5e( E5) C5' | F5e G5q> F5e( D5) Bn4' | D5e F5q> D5e( Bn4) G4' | C5e E5q> D5e C5q | G5e C6q> G5e( E5) G5' | A5e C6q> A5e( F5) A5' | G5e F5q> D5e( Bn4) D5' | E5s( D5 C5 D5) C5q C5",
    'E5q G5t( F5 E5) C5q | D5q F5t( E5 D5) Bn4q | G4q Bn4t( C5 D5) F5q | E5t( D5 C5) G4q C5 | E5q G5t( A5 G5) C6q | A5q C6t( A5 F5) A5q | G5t( F5 E5) D5q Bn4 | C5t( E5 D5) C5q C5',
    "C5e. G5s G5e. E5s C5q' | Bn4e. F5s F5e. D5s Bn4q' | G4e. D5s F5e. D5s Bn4q' | C5e. D5s E5q C5 | E5e. G5s C6e. G5s E5q' | F5e. A5s C6e. A5s F5q' | D5e. F5s G5e. F5s D5q' | E5e. D5s C5q C5",
    "C6e' C6s C6 G5e' G5s G5 E5q | F5e' F5s F5 D5e' D5s D5 Bn4q | D5e' D5s D5 F5e' F5s F5 G5q | E5e( G5) C5q C5 | C6e' C6s C6 G5e' G5s G5 C6q | A5e' A5s A5 F5e' F5s F5 A5q | G5e' F5s( E5) D5e' Bn4s( C5) D5q | C5e' G4s G4 C5q C5",
  ],
  middle: [
    'G4q( C5 E5) | D5h Bn4q | G4q( Bn4 D5) | E5h C5q | A5h F5q | G5h E5q | D5q E5e( D5 C5 Bn4) | C5h rq',
    'E5e( D5) E5q G5 | F5e( E5) F5q D5 | D5e( C5) D5q Bn4 | C5e( Bn4) C5q E5 | F5e( G5) A5q C6 | G5e( F5) A5q F5 | D5e( F5) Bn4q D5 | C5h.',
    'C5q.( D5e) E5q | D5q.( E5e) F5q | F5q.( D5e) Bn4q | E5h C5q | G5q.( E5e) C5q | F5q.( G5e) A5q | Bn4q D5 G4 | C5h.',
    'G5h E5e( C5) | F5h D5e( Bn4) | D5h Bn4e( G4) | E5h C5e( G4) | G5h E5e( C5) | A5h F5e( C5) | F5e( D5) Bn4q G4 | C5h.',
    'E5s( F5 E5 D5) E5q C5 | F5s( G5 F5 E5) F5q D5 | D5s( E5 D5 C5) D5q Bn4 | C5e( E5) G5q E5 | G5s( A5 G5 F5) G5q E5 | A5s( C6 A5 F5) A5q F5 | D5e( Bn4) G4q Bn4 | C5h.',
  ],
};

/**
 * These melodies can't be mixed with those of the polonaise: the bars have another length, and the
 * second one is on F instead of G7.
 */
const nocturne: Form = {
  time: '6/8',
  tempo: 'Andante q.=48',
  feel: 'song',
  // Differs from the chords of the polonaise only in the second bar.
  chords: (m) => `C${m} | F${m} | G7 | C${m} | C${m} | F${m} | G7 | C${m}`,
  outer: [
    'G5q.( E5q C5e) | A5q.( F5q C5e) | F5q( D5e) Bn4q( D5e) | E5h. | G5q.( C6q G5e) | A5q( G5e) F5q( A5e) | G5q( F5e) D5q( Bn4e) | C5h.',
    'E5q( F5e) G5q( E5e) | F5q.( A5) | G5q( F5e) D5q( Bn4e) | C5q.( E5) | E5q( G5e) C6q( G5e) | A5q.( F5) | D5q( E5e) F5q( D5e) | C5h.',
    'C5e( E5 G5) C6q. | A5e( F5 C5) F5q. | D5e( F5 G5) Bn5q. | C6q.( G5) | C5e( E5 G5) C6q. | A5q.( C6q A5e) | G5e( F5 D5) Bn4q. | C5h.',
    'G5h. | A5q( G5e) F5q( C5e) | D5h. | E5q( D5e) C5q( G4e) | G5h. | A5q( C6e) A5q( F5e) | G5q.( D5q F5e) | C5h.',
    'E5q.( D5q E5e) | C5q.( A4q C5e) | D5q.( Bn4q D5e) | C5q.( G4) | E5q.( G5q E5e) | F5q.( A5q F5e) | G5e( F5 D5) Bn4q( D5e) | C5h.',
  ],
  middle: [
    'C5e( Bn4 C5) E5q. | F5e( E5 F5) A5q. | G5e( F5 D5) Bn4q. | C5q.( E5) | G5q( E5e) C5q( E5e) | F5q( A5e) C6q( A5e) | G5e( D5 F5) Bn4q. | C5h.',
    'G4q( C5e) E5q( C5e) | A4q( C5e) F5q( C5e) | Bn4q( D5e) F5q( D5e) | E5q.( C5) | E5e( F5 G5) C6q. | C6e( A5 F5) C5q. | D5q( F5e) Bn4q( D5e) | C5h.',
    'E5h. | F5q.( C5) | D5h. | E5q.( C5) | G5h. | A5q.( F5) | D5q.( G4q Bn4e) | C5h.',
    'E5q( E5e) E5q( D5e) | C5q.( F5) | D5q( D5e) D5q( F5e) | E5h. | G5q( G5e) G5q( E5e) | F5q.( A5) | G5q( D5e) F5q( Bn4e) | C5h.',
  ],
};

const forms = { polonaise, nocturne };

/**
 * Wraps around at the end of the list, so a throw can be larger than the number of melodies. With
 * eight melodies, 12 picks index 4. The number must not be negative and the list must not be
 * empty.
 */
const pick = <T>(list: T[], i: number): T => list[i % list.length]!;
/**
 * Splits only at a bar line with one space on each side, so the melodies have to be written that
 * way.
 */
const bars = (row: string) => row.split(' | ');

/**
 * Composes the piece for a throw of the dice. The middle part is in minor if the others are in major, and vice versa.
 * The last part repeats the first one, but takes three bars from another melody.
 */
export function composeByDice(name: keyof typeof forms, dice: number): Piece {
  // `form` keeps what is left without the melodies: time, tempo, feel and chords.
  const { outer, middle, ...form } = forms[name];
  // Every third throw starts in minor: 11 % 3 is 2 and gives minor, while 12 % 3 is 0 and gives
  // major.
  const isMinor = dice % 3 === 2;
  const key = (minor: boolean) => `C ${minor ? 'minor' : 'major'}`;
  const first = bars(pick(outer, dice));
  // Depends on the throw alone, so the same number gives the same piece each time. For polonaise
  // 12, the first melody has index 12 % 8 = 4 and this one 37 % 8 = 5. With eight melodies the two
  // never match, as they differ by 2 × dice + 1, which is odd.
  const other = bars(pick(outer, dice * 3 + 1));
  // Replaces the third, fourth and seventh bar. Both melodies have the same chord at the same
  // position, so the harmony stays valid, and the opening and the final bar are still those of the
  // first part.
  const last = first.map((bar, i) => (i === 2 || i === 3 || i === 6 ? other[i]! : bar));
  // Creates a direction such as `!key=C_minor`. The underscore keeps it in one word, because
  // spaces separate the notes in a bar.
  const turn = (minor: boolean) => `!key=${key(minor).replace(' ', '_')}`;
  const harmony = (minor: boolean) => form.chords(minor ? 'm' : '');
  // The lines start at the margin because indentation would become part of the text. Each of the
  // three M lines has eight bars, and the H line has chords for all 24 in the same order. Repeats
  // are written once and need no further chords. The key changes at the start of the middle part
  // and must be changed back at the start of the last one.
  return readPiece(`title: ${name}
composer: Dice
genre: Classical
key: ${key(isMinor)}
time: ${form.time}
tempo: ${form.tempo}
difficulty: 2
feel: ${form.feel}
description: By the dice.
part: violin = M
M: |: !mf ${first.join(' | ')} :|
M: |: ${turn(!isMinor)} !p ${pick(middle, dice)} :|
M: ${turn(isMinor)} !f ${last.join(' | ')} |
H: ${harmony(isMinor)} | ${harmony(!isMinor)} | ${harmony(isMinor)}`);
}
