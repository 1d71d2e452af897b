import { readFileSync } from 'node:fs';
import { brotliDecompressSync } from 'node:zlib';

let drawings: Map<number, string> | undefined;
const pictures = new Map<number, Promise<Uint8Array<ArrayBuffer>>>();

/** Drawn beforehand by seed/makeThumbnails.mjs: a list shows many at once, and each takes a tenth of a second. */
export function getThumbnailSvg(score: number): string | undefined {
  drawings ??= new Map(
    brotliDecompressSync(readFileSync('service/seed/thumbnails.br'))
      .toString()
      .split('\n')
      .map((line) => [Number.parseInt(line), line.slice(line.indexOf('<'))]),
  );
  return drawings.get(score);
}

async function toPng(drawing: string) {
  const { default: sharp } = await import('sharp');
  // Enough for the widest card on a screen with three pixels to the point.
  return new Uint8Array(
    await sharp(Buffer.from(drawing))
      .resize(480, 672)
      .flatten({ background: '#fff' })
      .toColourspace('b-w')
      .png()
      .toBuffer(),
  );
}

/**
 * The drawing as a PNG. A browser builds and lays out a document for every SVG picture, on the thread that also
 * answers keys and scrolling; pixels are decoded beside it.
 */
export function getThumbnailPng(score: number) {
  const drawing = getThumbnailSvg(score);
  if (drawing && !pictures.has(score)) pictures.set(score, toPng(drawing));
  return pictures.get(score);
}
