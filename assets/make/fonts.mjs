// Copies the fonts that the app carries, with their licences, and writes the style sheet that names them.

import { copyFileSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';

const require = createRequire(import.meta.url);
const target = fileURLToPath(new URL('../fonts', import.meta.url));
const home = (name) => dirname(require.resolve(`@fontsource/${name}/package.json`));

/** The first has no Greek; a kindred one lends its letters. */
const sans = [
  { font: 'onest', script: 'cyrillic' },
  { font: 'onest', script: 'latin-ext' },
  { font: 'onest', script: 'latin' },
  { font: 'commissioner', script: 'greek' },
];

/** A bold run inside a text keeps the family's name, so each family has a bold face too. */
const sansFamily = (family, weight) =>
  sans.flatMap((source) => [
    { ...source, family, face: `${weight}-normal`, weights: '1 599' },
    { ...source, family, face: '700-normal', weights: '600 1000' },
  ]);

/** Here it is Cyrillic that is lent. */
const displayFamily = (family, style) => [
  { family, font: 'playfair-display', script: 'cyrillic', face: `400-${style}` },
  ...['latin-ext', 'latin'].map((script) => ({ family, font: 'instrument-serif', script, face: `400-${style}` })),
];

const faces = [
  ...sansFamily('KivoSans-Regular', 400),
  ...sansFamily('KivoSans-Medium', 500),
  ...sansFamily('KivoSans-Semibold', 600),
  ...sansFamily('sans-serif-medium', 500),
  ...displayFamily('Veruroz', 'normal'),
  ...displayFamily('KivoDisplay-Symphony', 'italic'),
];

/** Whole fonts for printed scores: a PDF can take nothing in from those that browsers load. */
function copyPrintFonts() {
  const home = dirname(require.resolve('@expo-google-fonts/tinos/package.json'));
  const files = {
    normal: '400Regular/Tinos_400Regular.ttf',
    italic: '400Regular_Italic/Tinos_400Regular_Italic.ttf',
    bold: '700Bold/Tinos_700Bold.ttf',
    bolditalic: '700Bold_Italic/Tinos_700Bold_Italic.ttf',
  };
  for (const [style, file] of Object.entries(files)) copyFileSync(join(home, file), join(target, `tinos-${style}.ttf`));
  copyFileSync(join(home, 'LICENSE_FONT'), join(target, 'tinos.LICENSE.txt'));
}

export function makeFonts() {
  rmSync(target, { recursive: true, force: true });
  mkdirSync(target);
  copyPrintFonts();
  const rules = faces.map(({ family, font, script, face, weights = '1 1000' }) => {
    const file = `${font}-${script}-${face}.woff2`;
    copyFileSync(join(home(font), 'files', file), join(target, file));
    const ranges = JSON.parse(readFileSync(join(home(font), 'unicode.json'), 'utf8'));
    return `@font-face {
  font-family: '${family}';
  font-weight: ${weights};
  font-display: block;
  src: url('./${file}') format('woff2');
  unicode-range: ${ranges[script]};
}
`;
  });
  writeFileSync(join(target, 'fonts.css'), rules.join(''));
  for (const font of new Set(faces.map((face) => face.font)))
    copyFileSync(join(home(font), 'LICENSE'), join(target, `${font}.LICENSE.txt`));
}
