/*
 * Renders a score of 40 parts through the app's player and through the MP3 export, and compares
 * how loud each part is in both. Part n sounds only during second n, so cutting the audio into
 * seconds separates the parts without further analysis. The MP3 is made in Node and handed to the
 * page, where both recordings are measured. Dividing a level by the volume of its part should then
 * give nearly the same number for similar instruments.
 */
import { runnerImport } from 'vite';
import type * as files from '../platform/engine/files';
import type { ScoreInfo } from '../platform/engine/score/scoreInfo';
import type { Timeline } from '../platform/engine/sound/timeline';
import { expect, test } from './test';

/** More parts than a MIDI port has channels (16). Each part has its own volume, and they play one after the other. */
const parts = Array.from({ length: 40 }, (_, id) => ({
  partName: `Part ${id}`,
  program: 19,
  isDrum: id % 12 === 3,
  isSung: false,
  volume: 100 - ((id * 7) % 60),
}));
/**
 * A quarter lasts one second (1e6 microseconds), so quarters, seconds, bars and part indexes
 * coincide: part 5 sounds from 5 to 5.5.
 */
const timeline: Timeline = {
  notes: parts.map((_, partIndex) => ({
    part: partIndex,
    staff: 1,
    pitch: 60,
    velocity: 90,
    quarter: partIndex,
    length: 0.5,
    sec: partIndex,
    end: partIndex + 0.5,
  })),
  bars: parts.map((_, index) => ({ index, quarter: index, sec: index })),
  tempos: [{ quarter: 0, microsPerQuarter: 1e6, sec: 0 }],
  endQuarter: parts.length,
  duration: parts.length,
};
const texts = { title: '', subtitle: '', composer: '', arranger: '' };
const info: ScoreInfo = { ...texts, key: 0, keyChanges: [], keys: [], meters: [], parts };

/** Measures how loud each part is in the app's player and in an MP3. Runs in the page. */
async function measureLoudness({ timeline, info, mp3 }: { timeline: Timeline; info: ScoreInfo; mp3: string }) {
  const rate = 44_100;
  // Two channels of 40 seconds, which is 1,764,000 frames each.
  const context = new OfflineAudioContext(2, rate * timeline.duration, rate);
  const synth = await playground.Synth.start(context);
  synth.node.connect(context.destination);
  await synth.loadBank(await (await fetch('/assets/default_font.sf2')).arrayBuffer());
  const noop = () => {};
  // The player reads its time from this variable instead of a real clock, so the loop below can
  // run through the score without waiting.
  let clock = 0;
  let tick = noop;
  const player = new playground.Player(
    synth,
    () => clock,
    { onStatusChange: noop, onPositionChange: noop, onNotesChange: noop, onActiveChange: noop },
    (callback) => {
      // Keeps the callback that the player wants to have called regularly; the loop calls it by
      // hand.
      tick = callback;
      return noop;
    },
  );
  player.load(timeline, info);
  player.play();
  // The last tick happens at 38, so the final note at 39 has to be scheduled ahead of time.
  for (; clock < timeline.duration - 1; clock++) tick();
  await synth.loadBank(new ArrayBuffer()).catch(noop); // fails once all earlier messages have arrived
  const playedAudio = await context.startRendering();

  const bytes = Uint8Array.from(atob(mp3), (character) => character.charCodeAt(0));
  const exportedAudio = await context.decodeAudioData(bytes.buffer);
  return [playedAudio, exportedAudio].map((sound) =>
    info.parts.map((_, partIndex) => {
      // For part 2, this is the range from sample 88,200 up to 132,300 of the left channel.
      const samples = sound.getChannelData(0).subarray(partIndex * rate, (partIndex + 1) * rate);
      // Root mean square over the full second. The silent half of it lowers all parts alike, so
      // their ratios stay the same.
      return Math.sqrt(samples.reduce((sum, value) => sum + value ** 2, 0) / rate);
    }),
  );
}

test('each part of a large orchestra plays at its own volume, both in the app and in an MP3', async ({ page }) => {
  const { createMp3File } = (await runnerImport<typeof files>('platform/engine/files.ts')).module;
  // Base64 turns the bytes into a string, which can be passed to the page as an argument.
  const mp3 = Buffer.from(await createMp3File({ timeline, info })).toString('base64');
  await page.goto('/engine/platform/engine/playground.html');
  for (const levels of await page.evaluate(measureLoudness, { timeline, info, mp3 })) {
    // Drum parts (3, 15, 27 and 39) are compared only with each other, as their sounds differ from
    // the pitched ones.
    for (const isDrum of [false, true]) {
      const relativeLevels = levels.flatMap((level, id) =>
        parts[id]!.isDrum === isDrum ? level / parts[id]!.volume : [],
      );
      // If parts 0 and 16 shared one volume, their ratios would differ about twofold, because
      // their own volumes are 100 and 48. A silent part makes the quotient infinite and fails too.
      expect(Math.max(...relativeLevels) / Math.min(...relativeLevels)).toBeLessThan(1.2);
    }
  }
});
