// The app's colours, so that pictures and screens stay one family.

import { readFileSync } from 'node:fs';
import { palette } from '../../src/ui/tokens/palette.mjs';

/** Of a value that refers to the palette, its colour. */
const read = (file) => {
  const source = readFileSync(new URL(`../../src/ui/tokens/${file}`, import.meta.url), 'utf8');
  const entries = source.matchAll(/(\w+): (?:palette\.(\w+)|'([^']+)')/g);
  return Object.fromEntries([...entries].map(([, name, shared, colour]) => [name, colour ?? palette[shared]]));
};

export const colors = read('colors.ts');
export const brandColors = read('brandColors.ts');
export const ink = brandColors.contentPrimary;
