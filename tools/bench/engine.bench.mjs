import { buildPage } from '../buildPage.mjs';
import { figure, longTaskFigure } from './figures.mjs';

/** The score engine's figures, measured in its own page. */
export default async function benchEngine(browser, address) {
  const page = await browser.newPage({ viewport: { width: 1000, height: 1180 } });
  await page.goto(address + (await buildPage('platform/engine/playground.html', 'engine')));
  await page.waitForFunction(() => playground.events.some(({ name }) => name === 'onNoteSizeChanged'));
  const times = await page.evaluate(measureNotation);
  const sound = await page.evaluate(measureSound);
  await page.close();

  const { longestTask, ...waits } = times;
  return [
    ...Object.entries(waits).map(([name, ms]) => figure(name, ms)),
    longTaskFigure('Longest task of the page meanwhile', longestTask),
    figure('A note sounds after its time by', sound.late, { digits: 1, limit: 5 }),
    figure('Silence after a pause within', sound.silentAfter),
  ];
}

/** In the page: what a user waits for, in ms. */
async function measureNotation() {
  const { engine, module } = playground;
  const view = document.querySelector('[data-testid=score-view]');
  const idle = () => engine.notation('ready').then(() => new Promise((done) => setTimeout(done, 300)));
  const [study, long] = [playground.sampleFile('study'), playground.sampleFile('long')];
  await idle();
  let longestTask = 0;
  new PerformanceObserver((list) => {
    longestTask = Math.max(longestTask, ...list.getEntries().map(({ duration }) => duration));
  }).observe({ type: 'longtask' });

  /** Until another drawing stands in the page. */
  async function untilDrawn(change) {
    await idle();
    const before = view.querySelector('svg');
    const began = performance.now();
    void change();
    while (!view.querySelector('svg') || view.querySelector('svg') === before) await new Promise(requestAnimationFrame);
    return performance.now() - began;
  }

  const times = {};
  times['First page of 65 bars for piano'] = await untilDrawn(() => playground.open(study));
  times['First page of 300 bars for four'] = await untilDrawn(() => playground.open(long));
  times['… in a new note size'] = await untilDrawn(() => module.setNoteSize(14));
  times['… transposed'] = await untilDrawn(() => module.setTranspose(3));
  times['… in one endless line'] = await untilDrawn(() => playground.set({ scrollMode: 0 }));
  await idle();
  return { ...times, longestTask };
}

/** In the page: the synthesizer against the clock, and what is left of it after a pause, in ms. */
async function measureSound() {
  const { engine, Synth } = playground;
  const rate = 48000;
  const offline = new OfflineAudioContext(2, rate * 2, rate);
  const synth = await Synth.start(offline);
  synth.node.connect(offline.destination);
  const clicks = [0.4, 0.9, 1.4];
  for (const time of clicks) synth.noteOn(9, 75, 127, time);
  await synth.loadBank(await (await fetch('/assets/default_font.sf2')).arrayBuffer()); // answered behind the clicks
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
