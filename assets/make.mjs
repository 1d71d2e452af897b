// node assets/make.mjs: creates the pictures, icons, animations and fonts in this folder, and the app's vector icons.

import { mkdirSync, rmSync, writeFileSync } from 'node:fs';
import sharp from 'sharp';
import { animations } from './make/animations.mjs';
import { makeFonts } from './make/fonts.mjs';
import { drawIcon, icons } from './make/icons.mjs';
import { appIcon, pictures } from './make/pictures.mjs';
import { makeVectorIcons } from './make/vectorIcons.mjs';

const resolveUrl = (path) => new URL(path, import.meta.url);

async function save(fileName, svg, density = 1) {
  const image = sharp(Buffer.from(svg), { density: 72 * density });
  // The icon radio_button.jpg is saved as a PNG despite its name, because it needs a transparent background.
  const isJpeg = fileName.endsWith('.jpg') && !icons[fileName];
  const bytes = isJpeg
    ? await image.jpeg({ quality: 84, mozjpeg: true }).toBuffer()
    : await image.png({ palette: true, quality: 95, effort: 10 }).toBuffer();
  writeFileSync(resolveUrl(`custom/${fileName}`), bytes);
}

/** Saves the home screen icons without rounded corners, because each phone crops them to its own shape. */
async function saveHomeScreenIcons() {
  for (const size of [192, 512]) {
    const image = sharp(Buffer.from(appIcon.replace(/ rx="\d+"/, '')), { density: (72 * size) / 64 });
    writeFileSync(resolveUrl(`icon-${size}.png`), await image.png({ palette: true }).toBuffer());
  }
}

rmSync(resolveUrl('custom'), { recursive: true, force: true });
mkdirSync(resolveUrl('custom'));
for (const [fileName, icon] of Object.entries(icons)) await save(fileName, drawIcon(icon));
for (const [fileName, { svg, density }] of Object.entries(pictures)) await save(fileName, svg, density);
for (const [fileName, createAnimation] of Object.entries(animations))
  writeFileSync(resolveUrl(fileName), createAnimation());
writeFileSync(resolveUrl('icon.svg'), appIcon);
await saveHomeScreenIcons();
makeFonts();
makeVectorIcons();
