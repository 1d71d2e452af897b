/*
 * Checks the information that readScore collects from a score: time signatures, title, keys and
 * sung parts. Small scores are built from XML snippets, and variants of a sample quartet have to
 * give the same result as the original.
 */
import { expect, test } from 'vitest';
import { QUARTET_INSTRUMENTS, createSampleScoreXml } from './sampleScore';
import { readScore } from './score';
import { createNoteXml, createScoreXml, createMeterXml } from './testScores';

// In 6/8, the length is 6 * 4 / 8 = 3 quarters, and the six eighths form beats of 1.5. The five
// eighths of 3+2 can't be grouped by three, so the beat stays at 0.5.
test.each([
  ['4', 4, [{ barIndex: 0, beatLength: 1, length: 4, beatType: 4 }]],
  ['6', 8, [{ barIndex: 0, beatLength: 1.5, length: 3, beatType: 8 }]],
  ['3+2', 8, [{ barIndex: 0, beatLength: 0.5, length: 2.5, beatType: 8 }]],
  ['1000000000', 4, []],
  ['4', 1000000000, []],
])('the time signature %s/%s is read, or ignored if a number is out of range', (beats, beatType, meters) => {
  expect(readScore(createScoreXml([createMeterXml(beats, beatType)])).info.meters).toEqual(meters);
});

/**
 * Three flats, so that a key that isn't found can't pass as the default of 0.
 */
const xml = createSampleScoreXml({ bars: 2, parts: QUARTET_INSTRUMENTS }).replaceAll('<fifths>0', '<fifths>-3');

test.each([
  ['attributes in single quotes', xml.replaceAll('"', "'")],
  ['whitespace and comments', xml.replaceAll('="', ' = "').replaceAll('><', '>\n<!-- <part id="P1"> --><')],
  ['CDATA and character references', xml.replace('Study', '<![CDATA[Stu]]>&#100;y')],
  ['parts without ids', xml.replaceAll(/<part id="\w+"/g, '<part')],
])('a score with %s gives the same information as the original', (_, variantXml) => {
  const { info, barLengths } = readScore(variantXml);
  expect(info).toEqual(readScore(xml).info);
  // Fixed values, since both scores could be misread in the same way.
  expect([info.title, info.key, info.parts.length, barLengths]).toEqual(['Study', -3, 4, [4, 4]]);
});

test('a part counts as sung if it has lyrics or the sound of a voice', () => {
  const plainBars = [createNoteXml('C4', 12)];
  const sungBars = [createNoteXml('C4', 12, '<lyric><text>la</text></lyric>')];
  const choir = '<midi-instrument><midi-program>53</midi-program></midi-instrument>';
  // Adds the voice to the third part, which has no lyrics. Program 53 counts from 1 and is read as
  // 52, the first of the voices.
  const score = readScore(
    createScoreXml(plainBars, sungBars, plainBars).replace(/(id="P2">.*?)(?=<\/score-part>)/, `$1${choir}`),
  );
  expect(score.info.parts.map(({ isSung }) => isSung)).toEqual([false, true, true]);
});
