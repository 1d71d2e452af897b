/** Derives more voices, chord names and dynamics from a melody and its chords. */

import { createAccompaniment } from './accompany';
import { getChordText, type Harmony, getChordTones } from './chords';
import type { Note, Piece, Voice } from './notation';
import { getKeyAccidental, findPitchAtOrAbove, midi, transposePitch, type Pitch, readPitch } from './pitch';

/** Creates a voice below the melody from notes of the chord, or in thirds where the melody itself leaves the chord. */
export function createSecondVoice({ harmonies = [], bars }: Piece, melody: Voice): Voice {
  let held: Pitch | undefined; // a tied note keeps its pitch
  return melody.map((bar, n) =>
    bar.map((note): Note => {
      const [pitch] = note.pitches;
      const directions = note.directions.filter((text) => !text.includes('=')); // only the melody sets the tempo
      if (!pitch) return { ...note, directions };
      const harmony = harmonies[n]?.findLast(({ at }) => at <= note.at);
      const second = held ?? below(pitch, bars[n]!.fifths, harmony);
      held = note.marks.includes('~') ? second : undefined;
      return { ...note, pitches: [second], directions, lyrics: [] };
    }),
  );
}

function below(pitch: Pitch, fifths: number, harmony?: Harmony): Pitch {
  const key = midi(pitch);
  const tones = harmony ? getChordTones(harmony) : [];
  const isChordTone = tones.some((tone) => midi({ ...tone, octave: 4 }) % 12 === key % 12);
  if (isChordTone) {
    const lower = tones.map((tone) => findPitchAtOrAbove(key - 14, tone)).filter((each) => midi(each) <= key - 3);
    return lower.reduce((a, b) => (midi(b) > midi(a) ? b : a));
  }
  const third = transposePitch(pitch, [-2, -3]);
  return { ...third, alter: getKeyAccidental(third.step, fifths) };
}

/** Creates a voice for two timpani, tuned to the key's first and fifth notes. They rest if neither is in the chord. */
export function createTimpaniVoice(piece: Piece): Voice {
  const tonic = readPitch(`${piece.key.split(' ')[0]}2`);
  const drums = [tonic, transposePitch(tonic, [4, 7])].map((tone) => findPitchAtOrAbove(41, tone));
  return createAccompaniment(piece, 'B*', (_, harmony) => {
    const fitting = drums.find((drum) =>
      getChordTones(harmony).some(({ step, alter }) => step === drum.step && alter === drum.alter),
    );
    return fitting ? [fitting] : [];
  });
}

/** Adds a chord name above each note of a melody that starts together with a new chord. */
export function addChordNamesToVoice(voice: Voice, harmonies: Harmony[][]): Voice {
  let last = '';
  return voice.map((bar, n) =>
    bar.map((note) => {
      const harmony = harmonies[n]!.find(({ at }) => at === note.at);
      const text = harmony ? getChordText(harmony) : last;
      if (text === last) return note;
      last = text;
      return { ...note, directions: [`"${text}"`, ...note.directions] };
    }),
  );
}

const SOFTER: Record<string, string> = {
  '!ff': '!f',
  '!f': '!mf',
  '!mf': '!mp',
  '!mp': '!p',
  '!p': '!pp',
  '!pp': '!pp',
};

/** Adds the melody's dynamics to an accompanying voice, one level softer. */
export function copyMelodyDynamics(voice: Voice, melody: Voice): Voice {
  return voice.map((bar, n) => {
    const dynamic = melody[n]!.flatMap(({ directions }) => directions.map((text) => SOFTER[text])).find(Boolean);
    const [first, ...rest] = bar;
    if (!dynamic || !first || first.directions.length) return bar;
    return [{ ...first, directions: [dynamic] }, ...rest];
  });
}
