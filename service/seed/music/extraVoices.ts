/** Voices that follow from a melody and its chords, and what is written above and below them. */

import { playFigure } from './accompany';
import { chordText, type Harmony, tonesOf } from './chords';
import type { Note, Piece, Voice } from './notation';
import { getKeyAccidental, findPitchAtOrAbove, midi, transposePitch, type Pitch, readPitch } from './pitch';

/** Goes along below the melody, in the notes of the chord; where the melody passes by, in thirds. */
export function createSecondVoice({ harmonies = [], bars }: Piece, melody: Voice): Voice {
  let held: Pitch | undefined; // a tied note stays where it is
  return melody.map((bar, n) =>
    bar.map((note): Note => {
      const [pitch] = note.pitches;
      const directions = note.directions.filter((text) => !text.includes('=')); // one player sets the tempo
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
  const tones = harmony ? tonesOf(harmony) : [];
  const isChordTone = tones.some((tone) => midi({ ...tone, octave: 4 }) % 12 === key % 12);
  if (isChordTone) {
    const lower = tones.map((tone) => findPitchAtOrAbove(key - 14, tone)).filter((each) => midi(each) <= key - 3);
    return lower.reduce((a, b) => (midi(b) > midi(a) ? b : a));
  }
  const third = transposePitch(pitch, [-2, -3]);
  return { ...third, alter: getKeyAccidental(third.step, fifths) };
}

/** Two drums: the first and the fifth note of the key. Where neither fits the chord, they rest. */
export function createTimpaniVoice(piece: Piece): Voice {
  const tonic = readPitch(`${piece.key.split(' ')[0]}2`);
  const drums = [tonic, transposePitch(tonic, [4, 7])].map((tone) => findPitchAtOrAbove(41, tone));
  return playFigure(piece, 'B*', (_, harmony) => {
    const fitting = drums.find((drum) =>
      tonesOf(harmony).some(({ step, alter }) => step === drum.step && alter === drum.alter),
    );
    return fitting ? [fitting] : [];
  });
}

/** Chord names above a melody, wherever the chord changes. */
export function withChordNames(voice: Voice, harmonies: Harmony[][]): Voice {
  let last = '';
  return voice.map((bar, n) =>
    bar.map((note) => {
      const harmony = harmonies[n]!.find(({ at }) => at === note.at);
      const text = harmony ? chordText(harmony) : last;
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

/** Those who accompany follow the melody's dynamics, a little softer. */
export function withDynamics(voice: Voice, melody: Voice): Voice {
  return voice.map((bar, n) => {
    const dynamic = melody[n]!.flatMap(({ directions }) => directions.map((text) => SOFTER[text])).find(Boolean);
    const [first, ...rest] = bar;
    if (!dynamic || !first || first.directions.length) return bar;
    return [{ ...first, directions: [dynamic] }, ...rest];
  });
}
