// The app's colours, so that pictures, the page and screens stay one family. Scripts can't load the tables: they read them.

import { readFileSync } from 'node:fs';

/** Of a value that refers to the palette, its colour. */
const read = (file, palette = {}) => {
  const source = readFileSync(new URL(`../../src/ui/tokens/${file}`, import.meta.url), 'utf8');
  const entries = source.matchAll(/(\w+): (?:palette\.(\w+)|'([^']+)')/g);
  return Object.fromEntries([...entries].map(([, name, shared, colour]) => [name, colour ?? palette[shared]]));
};

export const palette = read('palette.ts');
export const colors = read('colors.ts', palette);
export const brandColors = read('brandColors.ts', palette);
export const ink = brandColors.contentPrimary;
