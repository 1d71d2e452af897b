// Draws the thumbnails of all scores. Run this after changing the music: node service/seed/makeThumbnails.mjs

import { writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { brotliCompressSync, constants } from 'node:zlib';
import { runnerImport } from 'vite';

const here = (path) => fileURLToPath(new URL(path, import.meta.url));
const load = async (path) =>
  (await runnerImport(here(path), { resolve: { alias: { '@platform': here('../../platform') } } })).module;

const { drawThumbnail } = await load('./drawThumbnail.ts');
const { allSeedScores } = await load('./scores.ts');
const { buildScorePiece } = await load('./scorePiece.ts');

const lines = [];
for (const score of allSeedScores) lines.push(`${score.id} ${await drawThumbnail(buildScorePiece(score))}`);
const text = lines.join('\n');
// A large window lets the compression find the parts that all thumbnails have in common.
const params = { [constants.BROTLI_PARAM_LGWIN]: 24, [constants.BROTLI_PARAM_SIZE_HINT]: text.length };
writeFileSync(here('thumbnails.br'), brotliCompressSync(text, { params }));
