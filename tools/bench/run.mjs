// npm run bench [-- name …]: measures how long users wait in the built app. A busy machine makes all times longer.
import { readdirSync } from 'node:fs';
import { chromium } from '@playwright/test';
import { runService } from '../runService.mjs';
import { buildApp, findChromium, installChromium } from '../setup.mjs';

const suffix = '.bench.mjs';
/**
 * "scores.bench.mjs" becomes "scores". Helpers without the suffix are left out.
 */
const allNames = readdirSync(new URL('.', import.meta.url))
  .filter((fileName) => fileName.endsWith(suffix))
  .map((fileName) => fileName.replace(suffix, ''));
/**
 * The first two arguments are Node and this script, so a length of 2 means that no names were
 * given.
 */
const selectedNames = process.argv.length > 2 ? process.argv.slice(2) : allNames;

/**
 * Compares with undefined so that a limit of 0 still counts.
 */
const hasLimit = ({ limit }) => limit !== undefined;
/** Returns true if the value is above its limit, or isn't a number. */
const isOver = (result) => hasLimit(result) && !(result.value <= result.limit);

function printResult(result) {
  const { name, value, unit, digits, limit, note = '' } = result;
  const formattedLimit = hasLimit(result) ? `${isOver(result) ? 'OVER ' : 'limit'} ${limit} ${unit}` : '';
  const formattedValue = `${value.toFixed(digits)} ${unit}`;
  console.log(`  ${name.padEnd(56)}${formattedValue.padEnd(11)}${formattedLimit.padEnd(17)}${note}`.trimEnd());
}

/**
 * Gives each benchmark its own service and browser, so no state carries over. The import comes
 * first: an unknown name fails before anything is started.
 */
async function runBenchmark(name) {
  const { default: bench } = await import(`./${name}${suffix}`);
  const service = await runService();
  const browser = await chromium.launch({ executablePath: findChromium() });
  try {
    // Without `await`, `finally` would close the browser while the benchmark is still running.
    return await bench(browser, service.address);
  } finally {
    await browser.close();
    await service.stop();
  }
}

await installChromium();
await buildApp();
const allResults = [];
// One at a time, because parallel benchmarks would slow each other down.
for (const name of selectedNames) {
  console.log(`\n${name}`);
  const results = await runBenchmark(name);
  results.forEach(printResult);
  allResults.push(...results);
}
const overCount = allResults.filter(isOver).length;
// Results without a limit are in neither count.
console.log(`\n${allResults.filter(hasLimit).length - overCount} within their limits, ${overCount} over`);
process.exitCode = overCount ? 1 : 0;
