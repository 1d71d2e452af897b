import { zipSync } from 'fflate';
import { buildSeparatePage } from '../buildSeparatePage.mjs';
import { createBenchmarkResult, createLongTaskResult } from './benchHelpers.mjs';

/** Measures the score engine in a separate page. */
export default async function benchEngine(browser, address) {
  const page = await browser.newPage({ viewport: { width: 1000, height: 1180 } });
  await page.goto(address + (await buildSeparatePage('platform/engine/playground.html', 'engine')));
  await page.waitForFunction(() => playground.events.some(({ name }) => name === 'onNoteSizeChanged'));
  const { longestTask, waits } = await page.evaluate(measureNotation);
  const sound = await page.evaluate(measureSound);
  const bomb = zipSync({ 'score.xml': new Uint8Array(80 * 2 ** 20).fill(32) });
  const refusal = await page.evaluate(measureRefusal, Buffer.from(bomb).toString('base64'));
  await page.close();

  return [
    ...waits.map(({ name, ms, limit, playable }) =>
      createBenchmarkResult(name, ms, { limit, note: playable && `playable after ${playable.toFixed(0)} ms` }),
    ),
    createLongTaskResult('Longest task during all of this', longestTask),
    createBenchmarkResult('Delay of a note', sound.late, { digits: 1, limit: 5 }),
    createBenchmarkResult('From pausing to silence', sound.silentAfter, { limit: 100 }),
    createBenchmarkResult('Rejecting a malicious file', refusal, { limit: 2000 }),
  ];
}

/** Runs in the page. Measures how long a user waits for notation, in ms. */
async function measureNotation() {
  const { module, events } = playground;
  const view = document.querySelector('[data-testid=score-view]');
  // `setPrevPage` waits until the page in view can be used.
  const idle = () => module.setPrevPage().then(() => new Promise((done) => setTimeout(done, 300)));
  const [study, long, longest] = ['study', 'long', 'longest'].map(playground.sampleFile);
  await idle();
  let longestTask = 0;
  new PerformanceObserver((list) => {
    longestTask = Math.max(longestTask, ...list.getEntries().map(({ duration }) => duration));
  }).observe({ type: 'longtask' });

  const waits = [];
  /** Measures the time from calling `change` until the page shows new notation. */
  async function untilDrawn(name, limit, change) {
    const before = view.querySelector('svg');
    const began = performance.now();
    void change();
    while (!view.querySelector('svg') || view.querySelector('svg') === before) await new Promise(requestAnimationFrame);
    const ms = performance.now() - began;
    await idle();
    const loaded = events.find((event) => event.name === 'onLoaded' && event.at > began);
    waits.push({ name, limit, ms, playable: loaded && loaded.at - began });
  }

  await untilDrawn('First page of 65 bars for piano', 300, () => playground.open(study));
  await untilDrawn('… in a new note size', 600, () => module.setNoteSize(14));
  await untilDrawn('… transposed', 1000, () => module.setTranspose(3));
  await untilDrawn('First page of 1,500 bars for four instruments', 600, () => playground.open(longest));
  await playground.open(longest);
  while (events.findLast(({ name }) => name.startsWith('on')).name !== 'onNoteSizeChanged')
    await new Promise(requestAnimationFrame);
  const sought = performance.now();
  await module.setCurrentSecond(1500, true, true);
  while (!(Number(view.querySelector('.mNum')?.textContent) > 700)) await new Promise(requestAnimationFrame);
  waits.push({ name: '… jump to the middle right after opening', limit: 1000, ms: performance.now() - sought });
  await idle();
  await untilDrawn('… transposed in the middle', 1000, () => module.setTranspose(3));
  await untilDrawn('… in one endless line', 1000, () => playground.set({ scrollMode: 0 }));
  playground.set({ scrollMode: 2 });
  await idle();
  await untilDrawn('First page of 300 bars for four instruments', 400, () => playground.open(long));
  await untilDrawn('… in a new note size', 400, () => module.setNoteSize(14));
  await untilDrawn('… transposed', 400, () => module.setTranspose(3));
  await untilDrawn('… in one endless line', 400, () => playground.set({ scrollMode: 0 }));
  return { waits, longestTask };
}

async function measureRefusal(base64) {
  const bytes = Uint8Array.from(atob(base64), (character) => character.charCodeAt(0));
  const began = performance.now();
  await playground.open(bytes);
  while (playground.events.at(-1).payload.status !== -1) await new Promise(requestAnimationFrame);
  return performance.now() - began;
}

/** Runs in the page. Measures how late notes sound, and how long they still sound after a pause, in ms. */
async function measureSound() {
  const { engine, Synth } = playground;
  const rate = 48000;
  const offline = new OfflineAudioContext(2, rate * 2, rate);
  const synth = await Synth.start(offline);
  synth.node.connect(offline.destination);
  const clicks = [0.4, 0.9, 1.4];
  for (const start of clicks) synth.play({ channel: 9, pitch: 75, velocity: 127, start, end: start + 0.05 });
  // `loadBank` resolves after the synthesizer has received the clicks.
  await synth.loadBank(await (await fetch('/assets/default_font.sf2')).arrayBuffer());
  const samples = (await offline.startRendering()).getChannelData(0);
  const onset = (from) => samples.findIndex((value, i) => i >= (from - 0.1) * rate && Math.abs(value) > 0.01) / rate;
  const late = Math.max(...clicks.map((time) => Math.abs(onset(time) - time) * 1000));

  const { output, player, context } = engine.sound;
  await context.resume();
  const block = new Float32Array(256);
  const loudness = () => {
    output.getFloatTimeDomainData(block);
    return Math.max(...block.map(Math.abs));
  };
  const until = async (isReached) => {
    while (!isReached()) await new Promise((done) => setTimeout(done, 1));
  };
  player.play();
  await until(() => loudness() > 0.01);
  player.pause();
  const began = performance.now();
  await until(() => loudness() < 0.001);
  return { late, silentAfter: performance.now() - began };
}
