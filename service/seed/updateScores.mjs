// Draws the thumbnails of all scores, and updates their durations and numbers of bars and pages in scores.json. Run this
// after adding or changing a score: node service/seed/updateScores.mjs

import { writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { brotliCompressSync, constants } from 'node:zlib';
import { runnerImport } from 'vite';

const here = (path) => fileURLToPath(new URL(path, import.meta.url));
const load = async (path) =>
  (await runnerImport(here(path), { resolve: { alias: { '@platform': here('../../platform') } } })).module;

const { engrave, readScoreFile } = await load('../../platform/engine/files.ts');
const { drawThumbnail } = await load('./drawThumbnail.ts');
const { allSeedScores, readSeedScoreFile } = await load('./scores.ts');

const thumbnails = [];
for (const { id, music } of allSeedScores) {
  const xml = readScoreFile(await readSeedScoreFile(id));
  const { measures, pages, duration } = await engrave(xml);
  Object.assign(music, { measures, pages: pages.length, duration: Math.round(duration) });
  thumbnails.push(`${id} ${await drawThumbnail(xml)}`);
}
const rows = allSeedScores.map((score) => JSON.stringify(score));
writeFileSync(here('scores.json'), `[\n${rows.join(',\n')}\n]\n`);

const text = thumbnails.join('\n');
// A large window lets the compression find the parts that all thumbnails have in common.
const params = { [constants.BROTLI_PARAM_LGWIN]: 24, [constants.BROTLI_PARAM_SIZE_HINT]: text.length };
writeFileSync(here('thumbnails.br'), brotliCompressSync(text, { params }));
