/*
 * Measures drawing, sound and the rejection of an oversized file in a page that contains just the
 * engine's playground. The `measure…` functions run inside that page, one after another, and
 * return plain numbers that are turned into measurements with limits here. Playwright sends these
 * functions as source text, so they can use the page's globals and their own arguments, but
 * nothing else from this module.
 */
import { zipSync } from 'fflate';
import { buildSeparatePage } from '../buildSeparatePage.mjs';
import { createBenchmarkResult, createLongTaskResult } from './benchHelpers.mjs';

/** Measures the score engine in a separate page. */
export default async function benchEngine(browser, address) {
  const page = await browser.newPage({ viewport: { width: 1000, height: 1180 } });
  await page.goto(address + (await buildSeparatePage('platform/engine/playground.html', 'engine')));
  await page.waitForFunction(() => playground.events.some(({ name }) => name === 'onNoteSizeChanged'));
  const { longestTaskTime, measurements } = await page.evaluate(measureNotation);
  const soundTimes = await page.evaluate(measureSound);
  // 80 MiB of spaces, which compress to a small fraction of that, so the file looks harmless until
  // it's unpacked.
  const zipBomb = zipSync({ 'score.xml': new Uint8Array(80 * 2 ** 20).fill(32) });
  const rejectionTime = await page.evaluate(measureRejection, Buffer.from(zipBomb).toString('base64'));
  await page.close();

  return [
    ...measurements.map(({ name, ms, limit, playableAfter }) =>
      createBenchmarkResult(name, ms, {
        limit,
        note: playableAfter && `playable after ${playableAfter.toFixed(0)} ms`,
      }),
    ),
    createLongTaskResult('Longest task during all of this', longestTaskTime),
    createBenchmarkResult('Delay of a note', soundTimes.delay, { digits: 1, limit: 5 }),
    createBenchmarkResult('From pausing to silence', soundTimes.silentAfter, { limit: 100 }),
    createBenchmarkResult('Rejecting a malicious file', rejectionTime, { limit: 2000 }),
  ];
}

/** Runs in the page. Measures how long a user waits for notation, in ms. */
async function measureNotation() {
  const { module, events } = playground;
  const view = document.querySelector('[data-testid=score-view]');
  // `setPrevPage` waits until the page in view can be used.
  const waitUntilIdle = () => module.setPrevPage().then(() => new Promise((resolve) => setTimeout(resolve, 300)));
  const [study, long, longest] = ['study', 'long', 'longest'].map(playground.createSampleFile);
  await waitUntilIdle();
  let longestTaskTime = 0;
  // Starts after the page has become idle, so that tasks from loading it don't count.
  new PerformanceObserver((list) => {
    longestTaskTime = Math.max(longestTaskTime, ...list.getEntries().map(({ duration }) => duration));
  }).observe({ type: 'longtask' });

  const measurements = [];
  /** Measures the time from calling `change` until the page shows new notation. */
  async function measureDrawing(name, limit, change) {
    // New notation is recognized by a different `svg` element, not by its content. A change that
    // kept the element would make the loop below wait forever.
    const previousSvg = view.querySelector('svg');
    const startTime = performance.now();
    void change();
    while (!view.querySelector('svg') || view.querySelector('svg') === previousSvg)
      await new Promise(requestAnimationFrame);
    // Taken before waiting for idle, so that the pause of 300 ms isn't included. As the loop
    // checks once per frame, the time can be about a frame too long.
    const ms = performance.now() - startTime;
    await waitUntilIdle();
    // Changes that don't load a file may have no such event. `playableAfter` is then undefined,
    // and the result gets no note.
    const loadedEvent = events.find((event) => event.name === 'onLoaded' && event.at > startTime);
    measurements.push({ name, limit, ms, playableAfter: loadedEvent && loadedEvent.at - startTime });
  }

  // The order matters: names that start with "…" continue with the file opened before them, in the
  // state that the previous steps left.
  await measureDrawing('First page of 65 bars for piano', 300, () => playground.open(study));
  await measureDrawing('… in a new note size', 600, () => module.setNoteSize(14));
  await measureDrawing('… transposed', 1000, () => module.setTranspose(3));
  await measureDrawing('First page of 1,500 bars for four instruments', 600, () => playground.open(longest));
  // Opens the file again to undo the effect of idling, since the jump is meant to start right
  // after opening.
  await playground.open(longest);
  while (events.findLast(({ name }) => name.startsWith('on')).name !== 'onNoteSizeChanged')
    await new Promise(requestAnimationFrame);
  const seekStartTime = performance.now();
  await module.setCurrentSecond(1500, true, true);
  // Without a bar number, the comparison is with NaN and thus false, so the negation keeps
  // waiting. Writing `<= 700` instead would end the loop too early.
  while (!(Number(view.querySelector('.mNum')?.textContent) > 700)) await new Promise(requestAnimationFrame);
  measurements.push({
    name: '… jump to the middle right after opening',
    limit: 1000,
    ms: performance.now() - seekStartTime,
  });
  await waitUntilIdle();
  await measureDrawing('… transposed in the middle', 1000, () => module.setTranspose(3));
  await measureDrawing('… in one endless line', 1000, () => playground.set({ scrollMode: 0 }));
  // Leaves the endless line again, so that the next file is measured in pages.
  playground.set({ scrollMode: 2 });
  await waitUntilIdle();
  await measureDrawing('First page of 300 bars for four instruments', 400, () => playground.open(long));
  await measureDrawing('… in a new note size', 400, () => module.setNoteSize(14));
  await measureDrawing('… transposed', 400, () => module.setTranspose(3));
  await measureDrawing('… in one endless line', 400, () => playground.set({ scrollMode: 0 }));
  return { measurements, longestTaskTime };
}

async function measureRejection(base64) {
  // Decoded before the clock starts, so that only the engine's work counts.
  const bytes = Uint8Array.from(atob(base64), (character) => character.charCodeAt(0));
  const startTime = performance.now();
  await playground.open(bytes);
  while (playground.events.at(-1).payload.status !== -1) await new Promise(requestAnimationFrame);
  return performance.now() - startTime;
}

/** Runs in the page. Measures how late notes sound, and how long they still sound after a pause, in ms. */
async function measureSound() {
  const { engine, Synth } = playground;
  const rate = 48000;
  // Two channels and two seconds, 96,000 frames. Rendering offline makes the delay independent of
  // the audio device.
  const offlineContext = new OfflineAudioContext(2, rate * 2, rate);
  const synth = await Synth.start(offlineContext);
  synth.node.connect(offlineContext.destination);
  const clickTimes = [0.4, 0.9, 1.4];
  for (const start of clickTimes) synth.play({ channel: 9, pitch: 75, velocity: 127, start, end: start + 0.05 });
  // `loadBank` resolves after the synthesizer has received the clicks.
  await synth.loadBank(await (await fetch('/assets/default_font.sf2')).arrayBuffer());
  const samples = (await offlineContext.startRendering()).getChannelData(0);
  // Searches from 0.1 s before the expected time, so that early notes are noticed too. For the
  // click at 0.4 s it starts at frame 14,400, and an onset at frame 19,296 is 0.402 s, a delay of
  // 2 ms. If nothing sounds, the index is -1, which gives a delay of at least 400 ms and breaks
  // the limit.
  const findOnset = (from) =>
    samples.findIndex((value, i) => i >= (from - 0.1) * rate && Math.abs(value) > 0.01) / rate;
  const delay = Math.max(...clickTimes.map((time) => Math.abs(findOnset(time) - time) * 1000));

  const { output, player, context } = engine.sound;
  // Browsers can keep an audio context suspended until it's resumed, and nothing would sound then.
  await context.resume();
  const block = new Float32Array(256);
  const getLoudness = () => {
    output.getFloatTimeDomainData(block);
    return Math.max(...block.map(Math.abs));
  };
  const waitUntil = async (isReached) => {
    while (!isReached()) await new Promise((resolve) => setTimeout(resolve, 1));
  };
  player.play();
  // The sound must have started before the pause. Otherwise the wait for silence would end at once
  // and report almost 0 ms.
  await waitUntil(() => getLoudness() > 0.01);
  player.pause();
  const pauseTime = performance.now();
  await waitUntil(() => getLoudness() < 0.001);
  return { delay, silentAfter: performance.now() - pauseTime };
}
