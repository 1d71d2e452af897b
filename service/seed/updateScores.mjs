// Reads the facts about all scores from their notes, and draws their thumbnails. Run this after adding or changing a
// score: node service/seed/updateScores.mjs

import { writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { brotliCompressSync, constants } from 'node:zlib';
import { runnerImport } from 'vite';

const resolvePath = (path) => fileURLToPath(new URL(path, import.meta.url));
const loadModule = async (path) =>
  (await runnerImport(resolvePath(path), { resolve: { alias: { '@platform': resolvePath('../../platform') } } }))
    .module;

const { engrave, readScoreFile } = await loadModule('../../platform/engine/files.ts');
const { drawThumbnail } = await loadModule('./drawThumbnail.ts');
const { allSeedScores, readSeedScoreFile } = await loadModule('./scores.ts');

/** What each line of scores.json needs, apart from `music`, which this script adds. */
const requiredFields = `
  title description author license recording complexity genres ensemble age views stars favourites
`.match(/\w+/g);

/** The instrument in `choices.ts` for each General MIDI program, or "-" if there is none. */
const instruments = `
  piano piano piano piano piano piano harpsichord -
  percussion percussion percussion percussion percussion percussion percussion percussion
  organ organ organ organ organ accordion - accordion
  guitar guitar guitar guitar guitar guitar guitar guitar
  bass bass bass bass bass bass bass bass
  violin viola cello contrabass - - harp timpani
  - - - - voice voice voice -
  trumpet trombone tuba trumpet french.horn - - -
  soprano.saxophone alto.saxophone tenor.saxophone baritone.saxophone oboe english.horn bassoon clarinet
  piccolo flute recorder - - - - -
  synthesizer synthesizer synthesizer synthesizer synthesizer synthesizer synthesizer synthesizer
`.match(/\S+/g);

function getInstrument({ partName, program, isDrum }) {
  if (!partName) return '';
  const instrument = isDrum ? 'percussion' : instruments[program];
  if (instrument && instrument !== '-') return instrument;
  throw new Error(`no instrument in updateScores.mjs for ${partName}, which has MIDI program ${program + 1}`);
}

/** Tonics in fifths. With seven flats, the key is C♭ major or A♭ minor. */
const tonics = 'C♭ G♭ D♭ A♭ E♭ B♭ F C G D A E B F♯ C♯ G♯ D♯ A♯'.split(' ');
/** Id of a score that has no key in the catalog, so that clients can be tested with it. */
const WITHOUT_KEY = 1009;

const thumbnails = [];
for (const score of allSeedScores) {
  const { id } = score;
  try {
    const missingFields = requiredFields.filter((name) => score[name] === undefined);
    if (missingFields.length) throw new Error(`no ${missingFields.join(', ')} in scores.json`);
    const xml = readScoreFile(await readSeedScoreFile(id));
    const { info, measures, pages, duration } = await engrave(xml);
    if (info.title !== score.title) throw new Error(`the title in the notes is "${info.title}"`);
    score.music = {
      parts: info.parts.map(getInstrument),
      key: id === WITHOUT_KEY ? undefined : `${tonics[info.key + 7]} major, ${tonics[info.key + 10]} minor`,
      measures,
      pages: pages.length,
      duration: Math.round(duration),
    };
    thumbnails.push(`${id} ${await drawThumbnail(xml)}`);
  } catch (error) {
    console.error(`Score ${id}: ${error.message}`);
    process.exitCode = 1;
  }
}
// Write nothing if a score has an error.
if (process.exitCode) process.exit();

const rows = allSeedScores.map((score) => JSON.stringify(score));
writeFileSync(resolvePath('scores.json'), `[\n${rows.join(',\n')}\n]\n`);

const text = thumbnails.join('\n');
// A large window lets the compression find the parts that all thumbnails have in common.
const params = { [constants.BROTLI_PARAM_LGWIN]: 24, [constants.BROTLI_PARAM_SIZE_HINT]: text.length };
writeFileSync(resolvePath('thumbnails.br'), brotliCompressSync(text, { params }));
