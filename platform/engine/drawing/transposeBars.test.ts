import { expect, test } from 'vitest';
import { readScore } from '../score/score';
import { createNoteXml, createScoreXml } from '../score/testScores';
import { findAllAtPath, findChild, getChildNumber, getChildText } from '../score/xml';
import { transposeBars } from './transposeBars';

const chordXml = '<harmony><root><root-step>F</root-step></root><bass><bass-step>B</bass-step></bass></harmony>';
const xml = createScoreXml([
  chordXml + ['F#4', 'F4', 'B4', 'C5'].map((name) => createNoteXml(name, 12)).join(''),
]).replace('</pitch>', '$&<accidental>sharp</accidental>');

test.each([
  [2, 2, 'G/C#', 'G#4 sharp, G4, C#5, D5'],
  [-3, 3, 'D/G#', 'D#4 sharp, D4, G#4, A4'],
  [1, 7, 'F#/B#', 'Fx4 double-sharp, F#4, B#4, C#5'],
  [1, -5, 'Gb/C', 'G4 natural, Gb4, C5, Db5'],
  [-12, 0, 'F/B', 'F#3 sharp, F3, B3, C4'],
])(
  'after transposing by %i semitones to a key %i fifths away, notes and chords are spelled correctly',
  (semitones, fifths, chordName, noteNames) => {
    const [bar] = transposeBars(readScore(xml).parts[0]!.bars, semitones, (key) => key + fifths);
    const getAccidental = (alter = 0) => ['b', '', '#', 'x'][alter + 1];
    const pitches = findAllAtPath(bar!.element, 'note').map((note) => {
      const pitch = findChild(note, 'pitch');
      const name =
        getChildText(pitch, 'step') + getAccidental(getChildNumber(pitch, 'alter')) + getChildText(pitch, 'octave');
      return `${name} ${getChildText(note, 'accidental')}`.trim();
    });
    const chords = ['root', 'bass'].map((elementName) => {
      const [tone] = findAllAtPath(bar!.element, 'harmony', elementName);
      return getChildText(tone, `${elementName}-step`) + getAccidental(getChildNumber(tone, `${elementName}-alter`));
    });
    expect([chords.join('/'), pitches.join(', ')]).toEqual([chordName, noteNames]);
  },
);
