// The app's colors for the pictures and the build. Scripts can't import TypeScript files, so this parses them as text.

import { readFileSync } from 'node:fs';

/** Returns the colors of a file, keyed by name. Replaces references to `palette` with the colors themselves. */
const readColors = (file, palette = {}) => {
  const source = readFileSync(new URL(`../../src/ui/tokens/${file}`, import.meta.url), 'utf8');
  const entries = source.matchAll(/(\w+): (?:palette\.(\w+)|'([^']+)')/g);
  return Object.fromEntries([...entries].map(([, name, paletteName, color]) => [name, color ?? palette[paletteName]]));
};

export const palette = readColors('palette.ts');
export const colors = readColors('colors.ts', palette);
export const brandColors = readColors('brandColors.ts', palette);
export const ink = brandColors.contentPrimary;
