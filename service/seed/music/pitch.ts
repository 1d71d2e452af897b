/** A note without its octave. `alter` is the number of sharps, or negative for flats. */
export type Tone = { step: string; alter: number };
export type Pitch = Tone & { octave: number };
/** The distance between two notes. Positive numbers go up. */
export type Interval = [steps: number, semitones: number];

const STEPS = 'CDEFGAB';
const SEMITONES = [0, 2, 4, 5, 7, 9, 11];
const SIGNS: Record<string, number> = { '#': 1, b: -1, n: 0 };
const MODES: Record<string, number> = { major: 0, mixolydian: -1, dorian: -2, minor: -3 };

/** Returns the number of semitones above C. */
const semitone = ({ step, alter }: Tone) => SEMITONES[STEPS.indexOf(step)]! + alter;

/** Returns the MIDI number of a pitch. Middle C is 60. */
export const midi = (pitch: Pitch) => 12 * (pitch.octave + 1) + semitone(pitch);

export function readTone(text: string): Tone {
  return { step: text.charAt(0), alter: SIGNS[text.charAt(1)] ?? 0 };
}

/** Reads a pitch such as "F#4". Without an accidental, the key signature applies. */
export function readPitch(text: string, fifths = 0): Pitch {
  const [, step = '', sign, octave] = /^([A-G])([#bn]?)(\d)$/.exec(text) ?? throwError(`Invalid pitch: ${text}`);
  return { step, alter: sign ? SIGNS[sign]! : getKeyAccidental(step, fifths), octave: Number(octave) };
}

/** Returns 1 if a key makes a note sharp, and -1 if flat. `fifths` is the number of sharps, or negative for flats. */
export function getKeyAccidental(step: string, fifths: number): number {
  if ('FCGDAEB'.indexOf(step) < fifths) return 1;
  return 'BEADGCF'.indexOf(step) < -fifths ? -1 : 0;
}

/** Reads a key such as "A minor". `fifths` is its number of sharps, or negative for flats. */
export function readKey(name: string): { tonic: Tone; fifths: number } {
  const [, note = '', mode = ''] = /^([A-G][#b]?) (\w+)$/.exec(name) ?? throwError(`Invalid key: ${name}`);
  const tonic = readTone(note);
  const ofMajor = 'FCGDAEB'.indexOf(tonic.step) - 1 + 7 * tonic.alter;
  return { tonic, fifths: ofMajor + (MODES[mode] ?? throwError(`Unknown mode: ${mode}`)) };
}

/** Returns the smallest interval from one note to another, up or down. */
export function getIntervalBetween(from: Tone, to: Tone): Interval {
  const steps = (STEPS.indexOf(to.step) - STEPS.indexOf(from.step) + 7) % 7;
  const semitones = (semitone(to) - semitone(from) + 12) % 12;
  if (semitones <= 6) return [steps, semitones];
  return [steps && steps - 7, semitones - 12]; // from E to E flat, the letter stays the same
}

export function transposePitch({ step, alter, octave }: Pitch, [steps, semitones]: Interval): Pitch {
  const from = STEPS.indexOf(step);
  const to = from + steps;
  const octaves = Math.floor(to / 7);
  const index = to - 7 * octaves;
  const natural = SEMITONES[index]! + 12 * octaves - SEMITONES[from]!;
  return { step: STEPS.charAt(index), alter: alter + semitones - natural, octave: octave + octaves };
}

export function transposeTone(tone: Tone, interval: Interval): Tone {
  const { step, alter } = transposePitch({ ...tone, octave: 4 }, interval);
  return { step, alter };
}

/** Returns a note in the lowest octave in which it isn't below the MIDI number `key`. */
export function findPitchAtOrAbove(key: number, { step, alter }: Tone): Pitch {
  return { step, alter, octave: Math.ceil((key - semitone({ step, alter })) / 12) - 1 };
}

export function throwError(message: string): never {
  throw new Error(message);
}
