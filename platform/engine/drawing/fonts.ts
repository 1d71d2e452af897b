/** Loads additional fonts for the texts of scores. The app has stored them on the device. */

import { fileSystem } from '../../storage/fileSystem';

interface ListedFont {
  file: string;
  family: string;
  bold: boolean;
  italic: boolean;
}

const loadedFamilies = new Set<string>();

/** Loads the fonts in `fontslist.json`, if that exists. Skips fonts that can't be read. */
export async function loadAdditionalTextFonts(): Promise<void> {
  const folder = `${fileSystem.paths.documentDirectory}/fonts`;
  const fonts = await fileSystem.readFile(`${folder}/fontslist.json`).then(
    (text) => JSON.parse(text) as ListedFont[],
    () => [],
  );
  await Promise.allSettled(fonts.map((font) => loadFont(font, folder)));
  const families = [...loadedFamilies].map((family) => JSON.stringify(family));
  document.documentElement.style.setProperty('--score-fonts', ['Times', ...families, 'serif'].join());
}

async function loadFont({ file, family, bold, italic }: ListedFont, folder: string) {
  const content = await (await fileSystem.open(`${folder}/${file}`)).arrayBuffer();
  const font = new FontFace(family, content, { weight: bold ? 'bold' : 'normal', style: italic ? 'italic' : 'normal' });
  document.fonts.add(await font.load());
  loadedFamilies.add(family);
}
