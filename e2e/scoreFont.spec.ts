import { writeFileSync } from 'node:fs';
import { resolve } from 'node:path';
import { expect, test } from './test';

/** Folder with the only fonts that the browser finds in this test. Instead of Times, it then shows Liberation Sans. */
const fontFolder = resolve('node_modules/pdfjs-dist/standard_fonts');
const fontSettingsFile = resolve('dist/fonts.conf');

test.use({
  // On macOS and Windows, this has no effect.
  launchOptions: async ({ launchOptions }, provide) => {
    writeFileSync(fontSettingsFile, `<fontconfig><dir>${fontFolder}</dir></fontconfig>`);
    await provide({ ...launchOptions, env: { ...process.env, FONTCONFIG_FILE: fontSettingsFile } });
  },
});

test('text in a score is as wide as in Times, even if the device has no such font', async ({ page }) => {
  await page.goto('/engine/platform/engine/playground.html');
  const title = page.locator('.score-sheet text').first();
  await expect(title).toBeVisible();
  const [width, widthInTinos] = await title.evaluate(async (element: SVGTextElement) => {
    await document.fonts.ready;
    const currentWidth = element.getComputedTextLength();
    document.fonts.add(await new FontFace('Tinos', 'url(/assets/fonts/tinos-normal.ttf)').load());
    element.style.fontFamily = 'Tinos';
    return [currentWidth, element.getComputedTextLength()] as const;
  });
  expect(Math.abs(width / widthInTinos - 1)).toBeLessThan(0.03);
});
