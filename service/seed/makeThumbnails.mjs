// Draws the thumbnails of all scores into thumbnails.br, after a change of their notes: node service/seed/makeThumbnails.mjs

import { writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { brotliCompressSync, constants } from 'node:zlib';
import { runnerImport } from 'vite';

const here = (path) => fileURLToPath(new URL(path, import.meta.url));
const load = async (path) =>
  (await runnerImport(here(path), { resolve: { alias: { '@platform': here('../../platform') } } })).module;

const { drawThumbnail } = await load('./drawThumbnail.ts');
const { seedScores } = await load('./scores.ts');
const { buildScorePiece } = await load('./scorePiece.ts');

const lines = [];
for (const score of seedScores) lines.push(`${score.id} ${await drawThumbnail(buildScorePiece(score))}`);
const text = lines.join('\n');
// What is alike in all of them is stored once: the window has to reach back far enough.
const params = { [constants.BROTLI_PARAM_LGWIN]: 24, [constants.BROTLI_PARAM_SIZE_HINT]: text.length };
writeFileSync(here('thumbnails.br'), brotliCompressSync(text, { params }));
