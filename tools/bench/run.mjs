// npm run bench [-- name …]: measures how long users wait in the built app. A busy machine makes all times longer.
import { readdirSync } from 'node:fs';
import { chromium } from '@playwright/test';
import { runService } from '../runService.mjs';
import { buildApp, findChromium, installChromium } from '../setup.mjs';

const suffix = '.bench.mjs';
const all = readdirSync(new URL('.', import.meta.url))
  .filter((file) => file.endsWith(suffix))
  .map((file) => file.replace(suffix, ''));
const chosen = process.argv.length > 2 ? process.argv.slice(2) : all;

const hasLimit = ({ limit }) => limit !== undefined;
/** Returns true if the value is above its limit, or isn't a number. */
const isOver = (figure) => hasLimit(figure) && !(figure.value <= figure.limit);

function print(figure) {
  const { name, value, unit, digits, limit, note = '' } = figure;
  const verdict = hasLimit(figure) ? `${isOver(figure) ? 'OVER ' : 'limit'} ${limit} ${unit}` : '';
  const measured = `${value.toFixed(digits)} ${unit}`;
  console.log(`  ${name.padEnd(56)}${measured.padEnd(11)}${verdict.padEnd(17)}${note}`.trimEnd());
}

async function measure(name) {
  const { default: bench } = await import(`./${name}${suffix}`);
  const service = await runService();
  const browser = await chromium.launch({ executablePath: findChromium() });
  try {
    return await bench(browser, service.address);
  } finally {
    await browser.close();
    await service.stop();
  }
}

await installChromium();
await buildApp();
const figures = [];
for (const name of chosen) {
  console.log(`\n${name}`);
  const measured = await measure(name);
  measured.forEach(print);
  figures.push(...measured);
}
const over = figures.filter(isOver).length;
console.log(`\n${figures.filter(hasLimit).length - over} within their limits, ${over} over`);
process.exitCode = over ? 1 : 0;
