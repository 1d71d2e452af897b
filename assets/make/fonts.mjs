// Copies the app's fonts and their licenses, and creates their style sheet, fonts.css.

import { copyFileSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';

const require = createRequire(import.meta.url);
const targetFolder = fileURLToPath(new URL('../fonts', import.meta.url));
const getPackageFolder = (name) => dirname(require.resolve(`@fontsource/${name}/package.json`));

/** Sources of the sans-serif font. Onest has no Greek letters, so they come from a similar font. */
const sans = [
  { font: 'onest', script: 'cyrillic' },
  { font: 'onest', script: 'latin-ext' },
  { font: 'onest', script: 'latin' },
  { font: 'commissioner', script: 'greek' },
];

/** Lists the font faces of a sans-serif family: those of its own weight, and bold ones for bold words in a text. */
const listSansFaces = (family, weight) =>
  sans.flatMap((source) => [
    { ...source, family, face: `${weight}-normal`, weights: '1 599' },
    { ...source, family, face: '700-normal', weights: '600 1000' },
  ]);

/** Lists the font faces of a display family, whose Cyrillic letters come from a similar font. */
const listDisplayFaces = (family, style) => [
  { family, font: 'playfair-display', script: 'cyrillic', face: `400-${style}` },
  ...['latin-ext', 'latin'].map((script) => ({ family, font: 'instrument-serif', script, face: `400-${style}` })),
];

/** Scripts of the score font. Without the rare ones, browsers would take single letters of a word from another font. */
const scoreScripts = ['cyrillic-ext', 'cyrillic', 'greek-ext', 'greek', 'vietnamese', 'latin-ext', 'latin'];

/** Lists the font faces for texts in scores. A device that has one of `localFonts` uses it and downloads nothing. */
const listScoreFaces = (weight, style, localFonts) =>
  scoreScripts.map((script) => ({
    family: 'ScoreText',
    font: 'tinos',
    script,
    face: `${weight}-${style}`,
    weights: weight,
    style,
    display: 'swap', // Shows the text in another font while this one loads.
    localFonts,
  }));

const faces = [
  ...listSansFaces('KivoSans-Regular', 400),
  ...listSansFaces('KivoSans-Medium', 500),
  ...listSansFaces('KivoSans-Semibold', 600),
  ...listSansFaces('sans-serif-medium', 500),
  ...listDisplayFaces('Veruroz', 'normal'),
  ...listDisplayFaces('KivoDisplay-Symphony', 'italic'),
  ...listScoreFaces(400, 'normal', ['TimesNewRomanPSMT', 'LiberationSerif']),
  ...listScoreFaces(400, 'italic', ['TimesNewRomanPS-ItalicMT', 'LiberationSerif-Italic']),
  ...listScoreFaces(700, 'normal', ['TimesNewRomanPS-BoldMT', 'LiberationSerif-Bold']),
  ...listScoreFaces(700, 'italic', ['TimesNewRomanPS-BoldItalicMT', 'LiberationSerif-BoldItalic']),
];

/** Copies complete fonts for PDF scores, because the files that browsers load can't be embedded in a PDF. */
function copyPrintFonts() {
  const packageFolder = dirname(require.resolve('@expo-google-fonts/tinos/package.json'));
  const pathByStyle = {
    normal: '400Regular/Tinos_400Regular.ttf',
    italic: '400Regular_Italic/Tinos_400Regular_Italic.ttf',
    bold: '700Bold/Tinos_700Bold.ttf',
    bolditalic: '700Bold_Italic/Tinos_700Bold_Italic.ttf',
  };
  for (const [style, filePath] of Object.entries(pathByStyle))
    copyFileSync(join(packageFolder, filePath), join(targetFolder, `tinos-${style}.ttf`));
}

/** Copies the file of a font face and returns its rule for the style sheet. */
function makeFace({
  family,
  font,
  script,
  face,
  weights = '1 1000',
  style = 'normal',
  display = 'block',
  localFonts = [],
}) {
  const fileName = `${font}-${script}-${face}.woff2`;
  copyFileSync(join(getPackageFolder(font), 'files', fileName), join(targetFolder, fileName));
  const ranges = JSON.parse(readFileSync(join(getPackageFolder(font), 'unicode.json'), 'utf8'));
  const localSources = localFonts.map((name) => `local('${name}'), `).join('');
  return `@font-face {
  font-family: '${family}';
  font-style: ${style};
  font-weight: ${weights};
  font-display: ${display};
  src: ${localSources}url('./${fileName}') format('woff2');
  unicode-range: ${ranges[script]};
}
`;
}

export function makeFonts() {
  rmSync(targetFolder, { recursive: true, force: true });
  mkdirSync(targetFolder);
  copyPrintFonts();
  writeFileSync(join(targetFolder, 'fonts.css'), faces.map(makeFace).join(''));
  for (const font of new Set(faces.map((face) => face.font)))
    copyFileSync(join(getPackageFolder(font), 'LICENSE'), join(targetFolder, `${font}.LICENSE.txt`));
}
