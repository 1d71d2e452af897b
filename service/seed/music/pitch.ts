/** A note's name without its octave. */
export type Tone = { step: string; alter: number };
export type Pitch = Tone & { octave: number };
/** Upwards when positive. */
export type Interval = [steps: number, semitones: number];

const STEPS = 'CDEFGAB';
const SEMITONES = [0, 2, 4, 5, 7, 9, 11];
const SIGNS: Record<string, number> = { '#': 1, b: -1, n: 0 };
const MODES: Record<string, number> = { major: 0, mixolydian: -1, dorian: -2, minor: -3 };

/** Semitones above C. */
const semitone = ({ step, alter }: Tone) => SEMITONES[STEPS.indexOf(step)]! + alter;

/** The key on a keyboard; 60 is the middle C. */
export const midi = (pitch: Pitch) => 12 * (pitch.octave + 1) + semitone(pitch);

export function readTone(text: string): Tone {
  return { step: text.charAt(0), alter: SIGNS[text.charAt(1)] ?? 0 };
}

/** "F#4". A note without a sign takes that of the key. */
export function readPitch(text: string, fifths = 0): Pitch {
  const [, step = '', sign, octave] = /^([A-G])([#bn]?)(\d)$/.exec(text) ?? throwError(`not a pitch: ${text}`);
  return { step, alter: sign ? SIGNS[sign]! : getKeyAccidental(step, fifths), octave: Number(octave) };
}

/** What a key with so many sharps (flats are negative) does to a step. */
export function getKeyAccidental(step: string, fifths: number): number {
  if ('FCGDAEB'.indexOf(step) < fifths) return 1;
  return 'BEADGCF'.indexOf(step) < -fifths ? -1 : 0;
}

/** "A minor" -> its first note, and the number of its sharps. */
export function readKey(name: string): { tonic: Tone; fifths: number } {
  const [, note = '', mode = ''] = /^([A-G][#b]?) (\w+)$/.exec(name) ?? throwError(`not a key: ${name}`);
  const tonic = readTone(note);
  const ofMajor = 'FCGDAEB'.indexOf(tonic.step) - 1 + 7 * tonic.alter;
  return { tonic, fifths: ofMajor + (MODES[mode] ?? throwError(`not a mode: ${mode}`)) };
}

/** The shorter way from one note to another. */
export function intervalBetween(from: Tone, to: Tone): Interval {
  const steps = (STEPS.indexOf(to.step) - STEPS.indexOf(from.step) + 7) % 7;
  const semitones = (semitone(to) - semitone(from) + 12) % 12;
  if (semitones <= 6) return [steps, semitones];
  return [steps && steps - 7, semitones - 12]; // E to E flat stays on its step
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

/** The lowest such note that isn't below a key. */
export function findPitchAtOrAbove(key: number, { step, alter }: Tone): Pitch {
  return { step, alter, octave: Math.ceil((key - semitone({ step, alter })) / 12) - 1 };
}

export function throwError(message: string): never {
  throw new Error(message);
}
