/*
 * Drives the score engine on a page of its own, through the calls that the app would make, and
 * judges it by the events it emits. The tests share one page, so before each of them the view is
 * recreated, a short score is opened and the recorded events are cleared. Most tests start a take,
 * wait for a status or assessment event and then check payloads, files or sound. A browser
 * function replaced by a test stays replaced on the shared page until it is put back.
 */
import type { Page } from '@playwright/test';
import { expect, test } from './test';

/** Uses Chromium's fake microphone, which beeps every second. Shorter takes can be silent, as if it were muted. */
test.use({ browserArgs: ['--use-fake-ui-for-media-stream', '--use-fake-device-for-media-stream'] });
// The shared page requires the tests to run in order in one worker. After a failure, Playwright
// starts a new worker, which runs beforeAll again.
test.describe.configure({ mode: 'default' });

/** Page shared by all tests, because the engine takes a second to start. */
let page: Page;
test.beforeAll(async ({ browser, baseURL }) => {
  page = await browser.newPage({ baseURL, viewport: { width: 844, height: 390 } });
  await page.goto('/engine/platform/engine/playground.html');
});
test.beforeEach(async () => {
  // Gives the key press below a target on the page. Shift doesn't trigger a focused button, as
  // Space or Enter would.
  await page.getByRole('button', { name: 'Play or pause' }).focus();
  await page.keyboard.press('Shift'); // allows the page to play sound
  await page.evaluate(() => {
    // Removing the view first makes the next one start without properties left over from the
    // previous test.
    playground.set(null);
    playground.set({});
    // Empties the array in place, because the page keeps adding to this same array.
    playground.events.splice(0);
    return playground.open(playground.createSampleFile('short'), {
      scrollMode: 0,
      playbackSpeed: 0.5,
      playableParts: [0],
      visibleParts: [0],
    });
  });
  // Waits for the event that follows the layout of the opened score. If the events were cleared
  // earlier, it could still arrive during the test.
  await expect.poll(() => getPayloads('onNoteSizeChanged')).toHaveLength(1);
  // The void keeps the removed events from being returned, and so from being serialized for the
  // test process.
  await page.evaluate(() => void playground.events.splice(0));
});

/**
 * Returns the payloads of one kind of event, in the order in which they were emitted since the
 * list was last cleared.
 */
const getPayloads = (eventName: string) =>
  page.evaluate(
    (name) =>
      playground.events.filter((event) => event.name === name).map(({ payload }) => payload as Record<string, unknown>),
    eventName,
  );
/**
 * Lists the reported playback statuses in order. The tests wait for 0 to know that playback is
 * running.
 */
const getStatuses = async () => (await getPayloads('EventOnPlaybackStatusChanged')).map(({ status }) => status);
/**
 * Global that the memory test creates in the page. The declaration lets a later evaluate call use
 * it by name.
 */
declare const recorders: WeakRef<AudioWorkletNode>[];
/**
 * The marks of a take are stored next to the recording, under the same name with the ending .txt.
 */
const TAKE_PATH = '/device/caches/practice_mode_session.wav';

test('calibration reports the latency after its promise has resolved', async () => {
  // The count is taken in the same page call, directly after the promise resolves. With a second
  // call, the event could arrive in between.
  const eventCount = await page.evaluate(async () => {
    await playground.module.calibrateZeq();
    return playground.events.length;
  });
  expect(eventCount).toBe(0);
  await expect.poll(() => getPayloads('onZeqCalibrationDone')).toHaveLength(1);
  expect((await getPayloads('onZeqCalibrationDone'))[0]!['latency']).toBeGreaterThan(0);
});

test('calibration waits until the soundfont for its clicks has loaded', async () => {
  const order = await page.evaluate(async () => {
    const { engine, module } = playground;
    const sound = engine.sound!;
    const order: string[] = [];
    // Covers the real method with one that takes a second, so a calibration that doesn't wait
    // would add its entry first.
    sound.synth.loadBank = async () => {
      await new Promise((resolve) => setTimeout(resolve, 1000));
      order.push('read');
    };
    const uri = '/device/caches/soundfonts/slow.sf2';
    // The device needs a file at this path for the soundfont to be read from.
    await __device.files.put(uri, 'a soundfont');
    // Both calls begin together, so their order in the list depends only on whether calibration
    // waits.
    await Promise.all([sound.useSoundFont(uri), module.calibrateZeq().then(() => order.push('clicks'))]);
    // Deleting the own property uncovers the method of the prototype again, which the next call
    // already uses.
    Reflect.deleteProperty(sound.synth, 'loadBank');
    await sound.useSoundFont();
    return order;
  });
  expect(order).toEqual(['read', 'clicks']);
});

test('a take starts after the count-in, and is graded once, when its files have been saved', async () => {
  await page.evaluate(async (path) => {
    playground.set({ isCountIn: true, countdownFactor: 1, isEnabledMetronomeFile: true, playableParts: [] });
    await playground.module.play(1, path);
    // The second call arrives while the first take is counting in. It must not start another take,
    // so the status 1 is expected only once.
    await playground.module.play(1, path);
  }, TAKE_PATH);
  expect(await getStatuses()).toEqual([1]);
  await expect.poll(() => getStatuses()).toEqual([1, 0]);
  // Jumps to second 3 of 4, so that the take soon reaches its end.
  await page.evaluate(() => playground.module.setCurrentSecond(3, true, true));
  await expect.poll(() => getPayloads('onZeqAssessmentDone')).toHaveLength(1);
  // The grades arrive as a JSON string inside the payload and need parsing of their own.
  const [{ data, recordPath }] = (await getPayloads('onZeqAssessmentDone')) as [{ data: string; recordPath: string }];
  expect(JSON.parse(data)).toEqual({ Accuracy: expect.any(Number), Rhythm: expect.any(Number) });
  expect(recordPath).toBe(TAKE_PATH);
  // Reads both files only after the assessment event, because the engine promises that they exist
  // by then.
  const [wavContent, marksJson] = await page.evaluate(
    async (path) => [await __device.files.read(path), await __device.files.read(path.replace('.wav', '.txt'))] as const,
    TAKE_PATH,
  );
  // A WAV file begins with these four letters.
  expect(wavContent).toMatch(/^RIFF/);
  expect((JSON.parse(marksJson) as unknown[])[0]).toEqual({
    startMiliSec: expect.any(Number),
    durationSec: expect.any(Number),
    mistakes: expect.any(Array),
  });
});

test('a take that starts while the score is loading waits for it', async () => {
  await page.evaluate(async (path) => {
    __device.engine.take({ accuracy: 90, rhythm: 80 });
    // Opening resolves before the score has loaded, so the take is requested while loading is
    // still going on.
    await playground.open(playground.createSampleFile('short'));
    await playground.module.play(1, path);
  }, TAKE_PATH);
  await expect.poll(getStatuses).toContain(0);
});

test('playing the score doesn’t replace a take that is about to start, but works after a take has failed to start', async () => {
  await page.evaluate(async (path) => {
    // Makes opening the microphone fail. The rejection of play is expected and ignored, as what
    // counts is whether the score can be played afterwards.
    navigator.mediaDevices.getUserMedia = () => Promise.reject(new Error('Requested device not found'));
    await playground.module.play(1, path).catch(() => {});
    Reflect.deleteProperty(navigator.mediaDevices, 'getUserMedia');
    await playground.module.play(0, '');
  }, TAKE_PATH);
  await expect.poll(getStatuses).toContain(0);

  await page.evaluate(async (path) => {
    // The take is not awaited yet, so the request to play the score arrives while the microphone
    // is still opening. If it replaced the take, no assessment would follow.
    const take = playground.module.play(1, path);
    await playground.module.play(0, '');
    await take;
    await playground.module.setCurrentSecond(3, true, true);
  }, TAKE_PATH);
  await expect.poll(() => getPayloads('onZeqAssessmentDone')).toHaveLength(1);
});

test('a score can be played while the microphone for a take of the previous score is still opening', async () => {
  await page.evaluate(async (path) => {
    // Resolves as soon as the microphone is requested, while the request itself never settles.
    // This holds the take at exactly the point that the test is about.
    await new Promise<void>((resolve) => {
      navigator.mediaDevices.getUserMedia = () => {
        resolve();
        return new Promise(() => {});
      };
      // Not awaited, because this call can't finish while the microphone request is pending.
      void playground.module.play(1, path);
    });
    // Only affects later requests; the take above keeps waiting for the one it has made.
    Reflect.deleteProperty(navigator.mediaDevices, 'getUserMedia');
    await playground.open(playground.createSampleFile('short'));
    await playground.module.play(0, '');
  }, TAKE_PATH);
  await expect.poll(getStatuses).toContain(0);
});

test('a take that can’t be stored is reported as failed', async () => {
  await page.evaluate(async (path) => {
    __device.engine.take({ accuracy: 90, rhythm: 80 });
    // Makes writing files fail on the simulated device, so the recording can't be saved.
    __device.fail('fileSystem.writeFile');
    await playground.module.play(1, path);
    // A tenth of a second before the end of the score, so the take ends and is stored almost at
    // once.
    await playground.module.setCurrentSecond(3.9, true, true);
  }, TAKE_PATH);
  await expect.poll(() => getPayloads('onZeqAssessmentFailed')).toHaveLength(1);
});

test('reviewing a take plays the recording instead of the part', async () => {
  const loudness = await page.evaluate(async (path) => {
    const { module, engine, set, events } = playground;
    const { output } = engine.sound!;
    const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

    // Records one take and resolves when it has been graded. Clearing the events first keeps the
    // loop from ending on the event of an earlier take.
    async function recordTake() {
      events.splice(0);
      await module.play(1, path);
      await wait(3000); // longer than the measurement below
      await module.stop();
      while (!events.some(({ name }) => name === 'onZeqAssessmentDone')) await wait(20);
    }
    // Plays the score for about a second (50 steps of 20 ms) and resolves to the highest sample.
    // With isReview, the recording is set as the backing track of part 0.
    async function measureLoudness(isReview: boolean) {
      set({ backingTrack: { enabled: isReview, data: [{ trackIndex: 0, uri: path }] } });
      // Lets the new backing track take effect before playback starts.
      await wait(300);
      await module.play(0, '');
      let peak = 0;
      const samples = new Float32Array(2048);
      for (let i = 0; i < 50; i++) {
        await wait(20);
        // The buffer holds about 43 ms at 48 kHz, while a read follows every 20 ms, so a short
        // beep is unlikely to fall between two reads.
        output.getFloatTimeDomainData(samples);
        peak = Math.max(peak, ...samples);
      }
      await module.stop();
      // Lets the sound die away, so that it doesn't count towards the next measurement.
      await wait(200);
      return peak;
    }
    __device.engine.take({ accuracy: 90, rhythm: 80 }); // makes the next take silent
    await recordTake();
    // The elements are evaluated one after the other, so the two measurements don't overlap.
    const [part, silentTake] = [await measureLoudness(false), await measureLoudness(true)];
    // Turns the review off again, so that the old recording isn't played during the next take.
    set({ backingTrack: { enabled: false, data: [] } });
    await recordTake();
    return { part, silentTake, take: await measureLoudness(true) };
  }, TAKE_PATH);
  expect(loudness.part).toBeGreaterThan(0.01);
  // Silence here shows that the part itself is muted during a review. The last check shows that
  // the recording is heard, so the silence doesn't come from a review that plays nothing.
  expect(loudness.silentTake).toBeLessThan(0.001);
  expect(loudness.take).toBeGreaterThan(0.01);
});

test('the mistakes of a take are marked again if another view shows its score during the review', async () => {
  await page.evaluate(async (path) => {
    const { module, set } = playground;
    const review = { backingTrack: { enabled: true, data: [{ trackIndex: 0, uri: path }] } };
    // Mixes units: the start is in milliseconds, the duration in seconds.
    const marks = [{ startMiliSec: 0, durationSec: 1, mistakes: ['PITCH_WRONG' as const] }];
    __device.engine.take({ accuracy: 90, rhythm: 80, marks });
    await module.play(1, path);
    // Waits for the first status event, so that the take isn't stopped before it has begun.
    while (!playground.events.some(({ name }) => name === 'EventOnPlaybackStatusChanged'))
      await new Promise((resolve) => setTimeout(resolve, 20));
    await module.stop();
    while (!playground.events.some(({ name }) => name === 'onZeqAssessmentDone'))
      await new Promise((resolve) => setTimeout(resolve, 20));
    // The new view knows nothing of the old one, so the mark has to come back from what was kept
    // of the take.
    set(null);
    set(review);
    await playground.open(playground.createSampleFile('short'), { scrollMode: 0, visibleParts: [0] });
  }, TAKE_PATH);
  await expect(page.locator('.score-mistake')).toHaveCount(1);
});

test('removing the view during a take closes the microphone and pauses playback', async () => {
  const isOpen = await page.evaluate(async (path) => {
    const { mediaDevices } = navigator;
    // Bound to its object, because the browser rejects a call of this method with another
    // receiver.
    const originalGetUserMedia = mediaDevices.getUserMedia.bind(mediaDevices);
    let stream: MediaStream | undefined;
    // Passes the request on and keeps the stream, whose state can then be checked from outside the
    // engine.
    mediaDevices.getUserMedia = async (constraints) => (stream = await originalGetUserMedia(constraints));
    await playground.module.play(1, path);
    while (!playground.events.some(({ name }) => name === 'EventOnPlaybackStatusChanged'))
      await new Promise((resolve) => setTimeout(resolve, 20));
    playground.set(null);
    mediaDevices.getUserMedia = originalGetUserMedia;
    // A stream is inactive once all its tracks have ended. Nothing is awaited after the view is
    // removed, so the microphone must be closed by the removal itself and not some time later.
    return stream!.active;
  }, TAKE_PATH);
  expect(isOpen).toBe(false);
  expect(await getStatuses()).toEqual([0, 1]);
});

test('recorders are released from memory after a calibration and after takes', async () => {
  await page.evaluate(async (path) => {
    const { module, events } = playground;
    // Clears the events after each wait, as the status event of the first take would otherwise end
    // the wait for the second.
    const waitForEvent = async (name: string) => {
      while (!events.some((event) => event.name === name)) await new Promise((resolve) => setTimeout(resolve, 20));
      events.splice(0);
    };
    // Weak references don't keep the nodes alive, so the list can tell whether anything else does.
    const recorders: WeakRef<AudioWorkletNode>[] = [];
    const { AudioWorkletNode: OriginalNode } = globalThis;
    // Stands in for the global class, so that nodes created through it are recorded while they
    // still work as usual.
    globalThis.AudioWorkletNode = class extends OriginalNode {
      constructor(...parameters: ConstructorParameters<typeof OriginalNode>) {
        super(...parameters);
        recorders.push(new WeakRef(this));
      }
    };
    await module.calibrateZeq();
    await waitForEvent('onZeqCalibrationDone');
    // Ends one take with each method, as both have to let go of the recorder.
    for (const method of ['stop', 'pause'] as const) {
      await module.play(1, path);
      await waitForEvent('EventOnPlaybackStatusChanged');
      await module[method]();
    }
    globalThis.AudioWorkletNode = OriginalNode;
    // Publishes the list on the page, where the polling below reads it in separate calls.
    Object.assign(globalThis, { recorders });
    playground.set(null);
  }, TAKE_PATH);
  const cdp = await page.context().newCDPSession(page);
  await expect
    .poll(async () => {
      // Collects garbage on each attempt, because a node may become unreachable only after an
      // earlier collection.
      await cdp.send('HeapProfiler.collectGarbage');
      // One calibration and two takes give three entries. The expected list thus also fails if a
      // recorder was not created through the replaced class.
      return page.evaluate(() => recorders.map((recorder) => !!recorder.deref()));
    })
    .toEqual([false, false, false]);
});

test('a selected range snaps to whole bars, and is reported even if it hasn’t changed', async () => {
  await page.evaluate(() => playground.set({ isEnabledRangeSelection: true, isActiveRangeSelection: true }));
  // The sample score has four bars of one second each, so bar n spans the seconds n to n + 1.
  const fullRange = { startMeasureIdx: 0, endMeasureIdx: 3, startSec: 0, endSec: 4 };
  // Switching the selection on reports the whole score once.
  expect(await getPayloads('onRangeSelectionRegionChanged')).toEqual([fullRange]);
  await page.evaluate(async () => {
    // The range from -1 to 9 is limited to the score. From 1.2 to 3 covers bars 1 and 2, since an
    // end exactly on a bar line doesn't include the next bar. From 1.1 to 3.1 reaches into bar 3,
    // so it ends at 4.
    for (const [from, to] of [
      [-1, 9],
      [1.2, 3],
      [1.2, 3],
      [1.1, 3.1],
    ] as const)
      await playground.module.setRangeSelectionFromSec(from, to);
  });
  const middleRange = { startMeasureIdx: 1, endMeasureIdx: 2, startSec: 1, endSec: 3 };
  // Skips the report from switching the selection on. The middle range appears twice because it
  // was set twice.
  expect((await getPayloads('onRangeSelectionRegionChanged')).slice(1)).toEqual([
    fullRange,
    middleRange,
    middleRange,
    { ...middleRange, endMeasureIdx: 3, endSec: 4 },
  ]);

  await page.evaluate(() => {
    playground.events.splice(0);
    // This range comes from a property instead of a call, and must not be reported back, as the
    // last check shows.
    playground.set({ rangeSelectionRegion: { startIndex: 1, endIndex: 1, startSec: 1, endSec: 2 } });
  });
  await page.evaluate(() => playground.module.play(0, ''));
  // The status 2 comes last, when the selected bar has been played to its end.
  await expect.poll(() => getStatuses()).toEqual([0, 2]);
  const positions = (await getPayloads('EventOnPlaybackPositionChanged')).map(
    ({ playbackSecond }) => playbackSecond as number,
  );
  expect(positions.at(-1)).toBe(0);
  // Leaves out the final position, which is the return to 0. The others must lie within the
  // selection, which starts at second 1.
  expect(Math.min(...positions.slice(0, -1))).toBeGreaterThanOrEqual(1);
  expect(await getPayloads('onRangeSelectionRegionChanged')).toEqual([]);
});

test('a selected range that is switched off while the score reloads is no longer highlighted', async () => {
  const highlights = page.locator('.score-region');
  await page.evaluate(() => playground.set({ isEnabledRangeSelection: true, isActiveRangeSelection: true }));
  // Makes sure that there are highlights at first, as the final check would otherwise pass without
  // any having been drawn.
  await expect(highlights).not.toHaveCount(0);
  await page.evaluate(async () => {
    await playground.open(playground.createSampleFile('short'));
    // Opening has resolved but the score is still loading, so the change arrives in the middle of
    // the reload.
    playground.set({ isActiveRangeSelection: false });
  });
  // Checking earlier could miss a highlight that is drawn when loading ends.
  await expect.poll(() => getPayloads('onLoaded')).toHaveLength(1);
  await expect(highlights).toHaveCount(0);
});

test('dragging the handles of the selected bars doesn’t change a take that is being recorded', async () => {
  await page.evaluate((path) => {
    playground.set({ isEnabledRangeSelection: true, isActiveRangeSelection: true });
    return playground.module.play(1, path);
  }, TAKE_PATH);
  // The drag must begin only once the take is running, not during its preparation.
  await expect.poll(getStatuses).toContain(0);
  const { x, y, width, height } = (await page.locator('.score-handle:visible').first().boundingBox())!;
  await page.mouse.move(x + width / 2, y + height / 2);
  await page.mouse.down();
  // Moves in five steps, so that the page receives several move events as in a real drag.
  await page.mouse.move(x + 400, y + height / 2, { steps: 5 });
  await page.mouse.up();
  const fullRange = { startMeasureIdx: 0, endMeasureIdx: 3, startSec: 0, endSec: 4 };
  // The first report comes from switching the selection on. The second still has the full range,
  // so the drag has changed nothing.
  expect(await getPayloads('onRangeSelectionRegionChanged')).toEqual([fullRange, fullRange]);
});

test('a take with wrong notes gets a lower accuracy than a perfect one, even if the speed changes during the count-in', async () => {
  const grades = await page.evaluate(async (path) => {
    const { context, player } = playground.engine.sound!;
    const { notes } = playground.unpackNotes(await playground.engine.notation('timeline'));
    // A second synthesizer plays the part of the user. It is connected to a stream instead of the
    // speakers, so it is heard only through the microphone.
    const userSynth = await playground.Synth.start(context);
    await userSynth.loadBank(await (await fetch('/assets/default_font.sf2')).arrayBuffer());
    const microphone = context.createMediaStreamDestination();
    // The instrument is in the second input of an audio interface.
    userSynth.node.connect(new StereoPannerNode(context, { pan: 1 })).connect(microphone);
    // Each take gets a clone, because a take closes its microphone when it ends. Without it, the
    // first take would end the tracks that the second one needs.
    navigator.mediaDevices.getUserMedia = () => Promise.resolve(microphone.stream.clone());

    /** Records two bars at half speed, every fourth note `pitchOffset` semitones too high. Resolves to the grades. */
    async function recordTake(pitchOffset: number) {
      playground.events.splice(0);
      // Starts the count-in at full speed and halves the speed right after play has resolved,
      // which is the change that the grading has to cope with.
      player.setSpeed(1);
      await playground.module.play(1, path);
      player.setSpeed(0.5);
      // The time on the audio clock at which second 0 of the score is played.
      const { start } = player.currentSegment!;
      for (const [i, { pitch, sec, end, velocity }] of notes.filter((note) => note.end <= 2).entries()) {
        // The remainder is 0 for the notes 0, 4, 8 and so on, and only these are shifted.
        const playedPitch = pitch + (i % 4 ? 0 : pitchOffset);
        // Times are doubled for half speed: a note from 1.5 to 2 in the score sounds from 3 to 4
        // seconds after the start.
        userSynth.play({ channel: 0, pitch: playedPitch, velocity, start: start + sec * 2, end: start + end * 2 });
      }
      const findResult = () => playground.events.find(({ name }) => name === 'onZeqAssessmentDone');
      while (!findResult()) await new Promise((resolve) => setTimeout(resolve, 50));
      return JSON.parse((findResult()!.payload as { data: string }).data) as { Accuracy: number; Rhythm: number };
    }
    // Limits the take to the first two bars, the same ones whose notes are played above.
    const range = { startIndex: 0, endIndex: 1, startSec: 0, endSec: 2 };
    playground.set({
      isCountIn: true,
      countdownFactor: 1,
      playableParts: [],
      isEnabledRangeSelection: true,
      isActiveRangeSelection: true,
      rangeSelectionRegion: range,
    });
    // The properties are evaluated in order, so the second take starts only after the first has
    // been graded.
    return { perfect: await recordTake(0), wrong: await recordTake(1) };
  }, TAKE_PATH);
  expect(grades.perfect.Accuracy).toBeGreaterThanOrEqual(95);
  expect(grades.perfect.Rhythm).toBeGreaterThanOrEqual(95);
  // Only the pitch differs between the takes. The timing is the same, so the rhythm of the second
  // one isn't compared.
  expect(grades.wrong.Accuracy).toBeLessThan(85);
});
