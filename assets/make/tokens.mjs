// The app's colours, so that pictures and screens stay one family.

import { readFileSync } from 'node:fs';

const palette = (file) => {
  const source = readFileSync(new URL(`../../src/ui/tokens/${file}`, import.meta.url), 'utf8');
  return Object.fromEntries([...source.matchAll(/(\w+): '([^']+)'/g)].map(([, name, colour]) => [name, colour]));
};

export const colors = palette('colors.ts');
export const brandColors = palette('brandColors.ts');
export const ink = brandColors.contentPrimary;
