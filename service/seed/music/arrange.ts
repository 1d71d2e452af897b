/** Arranges a piece for other instruments. */

import {
  createBassNotePicker,
  createChordNotePicker,
  drumFigures,
  type Figures,
  getAccompanimentFigures,
  createCombinedNotePicker,
  createAccompaniment,
} from './accompany';
import type { Harmony } from './chords';
import { readClefChange } from './directions';
import { createSecondVoice, createTimpaniVoice, addChordNamesToVoice, copyMelodyDynamics } from './extraVoices';
import { instrument, type Instrument, type InstrumentName } from './instruments';
import { numberDuplicateParts, type Part, type Piece, type Voice } from './notation';
import { type Pitch, readPitch } from './pitch';
import { moveIntoRange, getMiddleLineNote, getMidiRange } from './transpose';
import { createInnerVoices, type Register } from './voicing';

/**
 * Replaces the instrument of each part, but keeps the notes. A part with a single voice may move by octaves, so that it
 * suits the new instrument.
 */
export function changeInstruments(piece: Piece, names: InstrumentName[]): Piece {
  const parts = piece.parts.map(({ staves }, i): Part => {
    const player = instrument(names[i]!);
    const [[only] = []] = staves;
    // Parts with several voices or staves keep their octaves, since moving each voice on its own
    // would change the intervals between them.
    const isLine = staves.length === 1 && staves[0]!.length === 1;
    return { ...player, staves: isLine ? [[moveIntoRange(only!, player)]] : staves };
  });
  return { ...piece, parts: numberDuplicateParts(parts) };
}

/** Arranges a piece's melody for other instruments, and creates an accompaniment from its chords. */
export function arrangeMelody(piece: Piece, names: InstrumentName[], feel = piece.feel): Piece {
  if (!piece.harmonies) throw new Error(`${piece.title} has no chords`);
  const figures = getAccompanimentFigures(piece, feel);
  const melody = singleMelody(piece, names);
  const [first] = names;
  const parts =
    names.length === 1
      ? [soloPart(piece, melody, { figures, player: instrument(first!), isHymn: feel === 'hymn' })]
      : ensembleParts(piece, melody, figures, names);
  return { ...piece, parts: numberDuplicateParts(parts) };
}

/** Returns the top notes of the first voice, without clefs and chord names. Only keeps lyrics if there are singers. */
function singleMelody({ parts }: Piece, names: InstrumentName[]): Voice {
  // The last pitch of a chord counts as the top one, so pitches must be in ascending order. A rest
  // has no pitches and stays a rest.
  const [voice] = parts[0]!.staves[0]!;
  const isSung = names.includes('voice') || names.includes('upper voices');
  return voice!.map((bar) =>
    bar.map((note) => ({
      ...note,
      pitches: note.pitches.slice(-1),
      directions: note.directions.filter((text) => !readClefChange(text) && !text.startsWith('"')),
      lyrics: isSung ? note.lyrics : [],
    })),
  );
}

/** MIDI numbers of the lowest notes for bass and chords. Anything lower would sound muddy. */
const LOW = { solo: [40, 50], under: [36, 55], guitar: [40, 52] } as const;

/**
 * The guitar is handled first and gets tune and bass as two voices of one staff. Other players
 * with a single clef get the tune with chord names above it. With more clefs, a hymn is set in
 * four voices on two staves, and other pieces get an accompaniment in the second staff.
 */
function soloPart(
  piece: Piece,
  melody: Voice,
  { figures, player, isHymn }: { figures: Figures; player: Instrument; isHymn: boolean },
): Part {
  if (player.key === 'guitar') {
    return {
      ...player,
      staves: [
        [moveIntoRange(melody, player, 66), createAccompaniment(piece, 'B*', createBassNotePicker(LOW.guitar[0]))],
      ],
    };
  }
  const tune = moveIntoRange(melody, player);
  if (player.clefs.length === 1) return { ...player, staves: [[addChordNamesToVoice(tune, piece.harmonies!)]] };
  if (isHymn) {
    const { inner, bass } = fourParts(piece, tune);
    return {
      ...player,
      staves: [
        [tune, inner[0]!],
        [inner[1]!, bass],
      ],
    };
  }
  return {
    ...player,
    staves: [[tune], [createAccompaniment(piece, figures.alone, createCombinedNotePicker(...LOW.solo))]],
  };
}

/**
 * These play chords unless they lead. One of them in the ensemble is enough to keep a low melody
 * instrument from being given the bass.
 */
const chordPlayers: InstrumentName[] = ['piano', 'organ', 'harpsichord', 'accordion', 'synthesizer', 'harp', 'guitar'];
const basses: InstrumentName[] = ['contrabass', 'bass', 'tuba'];
/** Instruments that only play the bass if no other instrument can. */
const lowVoices: InstrumentName[] = ['cello', 'bassoon', 'baritone saxophone', 'bass recorder', 'trombone', 'unnamed'];
/** Instruments that double the melody in a band. */
const leaders: InstrumentName[] = ['piccolo', 'flute', 'trumpet'];

/**
 * `rolesOf` hands out the roles and `stavesOf` turns each into voices, so a new role needs a case
 * in both.
 */
type Role = 'melody' | 'second' | 'inner' | 'bass' | 'chords' | 'drums' | 'timpani';

/**
 * Assigns a role to each instrument. The first one without a `fixed` role plays the melody. If all of them have one,
 * the first instrument plays it.
 */
function rolesOf(names: InstrumentName[]): Role[] {
  const fixed = (name: InstrumentName): Role | undefined => {
    if (name === 'percussion') return 'drums';
    if (name === 'timpani') return 'timpani';
    if (chordPlayers.includes(name)) return 'chords';
    return basses.includes(name) ? 'bass' : undefined;
  };
  // Here, singers are all instruments without a fixed role, not just voices. For piano, violin and
  // cello they are violin and cello, so the violin leads, the piano plays chords and the cello
  // gets an inner voice.
  const singers = names.filter((name) => !fixed(name));
  const leader = names.indexOf(singers[0] ?? names[0]!);
  const hasBass = names.some((name) => fixed(name) === 'chords' || fixed(name) === 'bass');
  const isBand = singers.length > 4;
  return names.map((name, i) => {
    // Comparing the position instead of the name keeps a second violin from becoming another
    // leader. Doubling needs at least five singers.
    if (i === leader || (isBand && leaders.includes(name))) return 'melody';
    const role = fixed(name);
    if (role) return role;
    if (!lowVoices.includes(name)) return singers.length === 2 ? 'second' : 'inner';
    // For violin and cello alone, nobody has chords or bass and the cello is the last singer, so
    // it plays the bass. With a piano added, it plays an inner voice.
    return !hasBass && name === singers.at(-1) ? 'bass' : 'inner';
  });
}

function ensembleParts(piece: Piece, melody: Voice, figures: Figures, names: InstrumentName[]): Part[] {
  const players = names.map(instrument);
  // A choir skips the roles. Only the first name decides this, and `choirParts` uses just the
  // first two players.
  if (names[0] === 'upper voices') return choirParts(piece, melody, players);
  const roles = rolesOf(names);
  // The inner voices are built below this version of the tune, so it has to be in the leader's
  // range before `harmonized` is called.
  const tune = moveIntoRange(melody, players[roles.indexOf('melody')]!);
  const innerPlayers = players.filter((_, i) => roles[i] === 'inner');
  // Only the inner voices are used here. The players with the bass role get their own line in
  // `stavesOf`, which suits their range.
  const { inner } = harmonized(piece, tune, {
    registers: innerPlayers.slice(0, 3).map(registerOf),
    figure: figures.inner,
  });

  const stavesOf = (player: Instrument, role: Role): Voice[] => {
    const hasHands = player.clefs.length > 1;
    switch (role) {
      case 'melody':
        return hasHands
          ? [tune, createAccompaniment(piece, figures.chords, createChordNotePicker(LOW.solo[1]))]
          : [moveIntoRange(melody, player)];
      case 'second':
        return [moveIntoRange(createSecondVoice(piece, melody), player, getMiddleLineNote(player) - 3)];
      case 'inner': {
        const place = innerPlayers.indexOf(player);
        // There are at most three different inner voices. Place 3 takes voice 3 % 3 = 0 again,
        // moved to suit its own instrument.
        return [place < 3 ? inner[place]! : moveIntoRange(inner[place % 3]!, player)];
      }
      case 'bass':
        // The lowest note is neither below the instrument's range nor more than an octave below
        // the middle line. A range from 36 and a middle line at 50 give max(36, 38) = 38.
        return [
          createAccompaniment(
            piece,
            figures.bass,
            createBassNotePicker(Math.max(getMidiRange(player)[0], getMiddleLineNote(player) - 12)),
          ),
        ];
      case 'timpani':
        return [createTimpaniVoice(piece)];
      case 'drums':
        return [
          createAccompaniment(piece, drumFigures[`${piece.beats}/${piece.beatType}`]!, (sign) => [
            readPitch(sign === 'B' ? 'C2' : 'D2'),
          ]),
        ];
      case 'chords':
        // With a single clef, one voice has to hold both bass and chords. Otherwise, the chords go
        // to the first staff and the bass to the second.
        if (!hasHands) return [createAccompaniment(piece, figures.plucked, createCombinedNotePicker(...LOW.guitar))];
        return [
          createAccompaniment(piece, figures.chords, createChordNotePicker(LOW.under[1])),
          createAccompaniment(piece, figures.bass, createBassNotePicker(LOW.under[0])),
        ];
    }
  };
  return players.map((player, i) => {
    const role = roles[i]!;
    // `stavesOf` returns one voice per staff. Only the first gets the dynamics of the melody, and
    // a melody part is left out because its notes still carry their own directions.
    const [first, ...others] = stavesOf(player, role);
    return {
      ...player,
      staves: [[role === 'melody' ? first! : copyMelodyDynamics(first!, melody)], ...others.map((voice) => [voice])],
    };
  });
}

/**
 * The voices are ordered soprano, alto, tenor, bass from the top staff down. The tenor gets the
 * dynamics because it's the first voice of the lower staff, while the upper staff has those of the
 * soprano.
 */
function choirParts(piece: Piece, melody: Voice, [upper, lower]: Instrument[]): Part[] {
  const soprano = moveIntoRange(melody, upper!);
  const { inner, bass } = fourParts(piece, soprano);
  return [
    { ...upper!, staves: [[soprano, inner[0]!]] },
    { ...lower!, staves: [[copyMelodyDynamics(inner[1]!, melody), bass]] },
  ];
}

/**
 * Both registers are in MIDI numbers and overlap from 55 to 66. Their order matters: `inner[0]` is
 * the alto and `inner[1]` the tenor.
 */
const ALTO: Register = { low: 55, high: 72 };
const TENOR: Register = { low: 48, high: 66 };
const fourParts = (piece: Piece, tune: Voice) => harmonized(piece, tune, { registers: [ALTO, TENOR], figure: '1*' });

/**
 * Allows nine semitones on both sides of a point just below the middle line, cut to what the
 * instrument can play. A range of 55 to 100 with the middle line at 71 gives a centre of 69, and
 * so 60 to 78.
 */
function registerOf(player: Instrument): Register {
  const [lowest, highest] = getMidiRange(player);
  const middle = getMiddleLineNote(player) - 2;
  return { low: Math.max(lowest, middle - 9), high: Math.min(highest, middle + 9) };
}

/** Creates a bass, and the inner voices between it and the melody. */
function harmonized(piece: Piece, tune: Voice, { registers, figure }: { registers: Register[]; figure: string }) {
  // Filled as a side effect while the bass is created, so the bass must come before
  // `createInnerVoices`, which reads it. The keys are the harmony objects themselves, so a copy of
  // a harmony wouldn't be found. If a harmony has several bass notes, the last one stays.
  const found = new Map<Harmony, Pitch>();
  const bassAt = createBassNotePicker(40, 12);
  const bass = createAccompaniment(piece, 'B*', (...call) => {
    const [pitch] = bassAt(...call);
    found.set(call[1], pitch!);
    return [pitch!];
  });
  const voices = createInnerVoices(tune, piece.harmonies!, found, registers);
  // Each register gets its own voice, and `i` picks the pitch at the same position in the list
  // found for a harmony.
  const inner = registers.map((_, i) =>
    createAccompaniment(piece, figure, (__, harmony) => [voices.get(harmony)![i]!]),
  );
  return { bass, inner };
}
