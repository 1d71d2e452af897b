import { readFileSync } from 'node:fs';
import { brotliDecompressSync } from 'node:zlib';

let drawings: Map<number, string> | undefined;

/** Drawn beforehand by seed/makeThumbnails.mjs: a list shows many at once, and each takes a tenth of a second. */
export function thumbnailOf(score: number): string | undefined {
  drawings ??= new Map(
    brotliDecompressSync(readFileSync('service/seed/thumbnails.br'))
      .toString()
      .split('\n')
      .map((line) => [Number.parseInt(line), line.slice(line.indexOf('<'))]),
  );
  return drawings.get(score);
}
