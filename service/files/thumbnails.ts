import { readFileSync } from 'node:fs';
import { brotliDecompressSync } from 'node:zlib';

let svgByScore: Map<number, string> | undefined;
const pngByScore = new Map<number, Promise<Uint8Array<ArrayBuffer>>>();

/**
 * Returns a thumbnail that `seed/updateScores.mjs` has drawn in advance, since drawing one takes 0.1 s and lists show
 * many at once.
 */
export function getThumbnailSvg(scoreId: number): string | undefined {
  svgByScore ??= new Map(
    brotliDecompressSync(readFileSync('service/seed/thumbnails.br'))
      .toString()
      .split('\n')
      .map((line) => [Number.parseInt(line), line.slice(line.indexOf('<'))]),
  );
  return svgByScore.get(scoreId);
}

async function toPng(svg: string) {
  const { default: sharp } = await import('sharp');
  // Large enough for the widest card on a screen with a pixel ratio of 3.
  return new Uint8Array(
    await sharp(Buffer.from(svg))
      .resize(480, 672)
      .flatten({ background: '#fff' })
      .toColourspace('b-w')
      .png()
      .toBuffer(),
  );
}

/**
 * Returns a thumbnail as a PNG, which browsers decode in the background. They lay out SVGs on the main thread, which
 * would delay scrolling and key presses.
 */
export function getThumbnailPng(scoreId: number) {
  const svg = getThumbnailSvg(scoreId);
  if (svg && !pngByScore.has(scoreId)) pngByScore.set(scoreId, toPng(svg));
  return pngByScore.get(scoreId);
}
