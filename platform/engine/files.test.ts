/*
 * Runs the engine from score XML to finished files and checks the results. One engraved score
 * feeds all four exports. Both tests share the `Notation` that `engrave` keeps, so the second
 * would notice if one drawing changed the next.
 */
import { BasicMIDI } from 'spessasynth_core';
import { expect, test } from 'vitest';
import { engrave, createMp3File, createMidiFile, createPdfFile, createWavFile } from './files';
import { createSampleScoreXml } from './score/sampleScore';

/**
 * Latin-1 turns each byte into one character, so patterns can search binary data.
 */
const readText = (bytes: Uint8Array, length = 4) => Buffer.from(bytes.subarray(0, length)).toString('latin1');

test('a score can be exported as PDF, MIDI, WAV and MP3', async () => {
  const score = await engrave(createSampleScoreXml({ title: 'Čaj &amp; Toast', bars: 60 }));
  expect(score).toMatchObject({
    measures: 60,
    duration: 120,
    info: { title: 'Čaj & Toast', key: 0, parts: [{ partName: 'Piano' }] },
  });
  expect(score.pages.length).toBeGreaterThan(1);

  const pdfText = readText(await createPdfFile(score), Infinity);
  expect(pdfText).toMatch(/^%PDF-/);
  expect(pdfText.match(/\/Type \/Page\b/g)).toHaveLength(score.pages.length);
  expect(pdfText, 'the PDF embeds a font for a title with letters beyond Latin-1').toMatch(/\/FontFile2\b/);

  const midi = BasicMIDI.fromArrayBuffer(createMidiFile(score).buffer);
  expect(midi.duration).toBeCloseTo(120);
  expect(midi.tracks[1]!.events.filter(({ statusByte }) => statusByte >> 4 === 9)).toHaveLength(
    score.timeline.notes.length,
  );

  const wav = await createWavFile(score, { to: 2 });
  expect(readText(wav)).toBe('RIFF');
  // Skips the header. Normalizing to 0.89 gives a peak near 29162, unless the gain reaches its
  // limit of 4.
  expect(new Int16Array(wav.buffer, 44).reduce((a, b) => Math.max(a, b))).toBeGreaterThan(20000);
  const mp3 = await createMp3File(score, { to: 2 });
  // An MP3 frame begins with eleven set bits: 0xff, then the top three of the next byte.
  expect([mp3[0], mp3[1]! >> 5]).toEqual([0xff, 7]);
});

test('drawing the same score twice gives the same page', async () => {
  const xml = createSampleScoreXml({ bars: 4 });
  const [firstPage] = (await engrave(xml)).pages;
  expect((await engrave(xml)).pages[0]).toBe(firstPage);
});
