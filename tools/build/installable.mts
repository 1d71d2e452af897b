/** What makes the build an app that any static host can serve and a phone can install. */

import { cp, readdir, readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { brotliCompress, constants, gzip } from 'node:zlib';
import type { Plugin } from 'vite';
import { VitePWA } from 'vite-plugin-pwa';
import { palette } from '../../assets/make/tokens.mjs';

const folder = 'dist/app';

/** Scripts come from the app's own files alone. The unpacker and the video player start workers from blobs. */
const policy = [
  "script-src 'self' 'wasm-unsafe-eval'",
  "worker-src 'self' blob:",
  "object-src 'none'",
  "base-uri 'none'",
].join('; ');

/** In the page itself, so that it holds whoever serves it. */
const contentSecurityPolicy: Plugin = {
  name: 'content-security-policy',
  transformIndexHtml: () => [
    { tag: 'meta', attrs: { 'http-equiv': 'Content-Security-Policy', content: policy }, injectTo: 'head' },
  ],
};

/** The browser shows what stands before a style sheet while that is on its way: so the mark stands before it. */
const markFirst: Plugin = {
  name: 'mark-first',
  transformIndexHtml: {
    order: 'post',
    handler(page) {
      const [sheet = ''] = /<link rel="stylesheet"[^>]*>/.exec(page) ?? [];
      return page.replace(sheet, '').replace('<div id="root">', `${sheet}$&`);
    },
  },
};

/** The notation library stays unmodified and by itself, so that anybody can put another version in its place. */
const copyAssets: Plugin = {
  name: 'copy-assets',
  async writeBundle() {
    const filter = (path: string) => !/^assets[/\\](make|screenshots)/.test(path);
    await cp('assets', `${folder}/assets`, { recursive: true, filter });
    for (const name of ['verovio.mjs', 'verovio-module.mjs'])
      await cp(`node_modules/verovio/dist/${name}`, `${folder}/assets/verovio/${name}`);
  },
};

async function pack(file: string) {
  const bytes = await readFile(file);
  // The highest quality would take half a minute for a tenth less.
  const params = { [constants.BROTLI_PARAM_QUALITY]: 5 };
  await writeFile(`${file}.br`, await promisify(brotliCompress)(bytes, { params }));
  await writeFile(`${file}.gz`, await promisify(gzip)(bytes));
}

const packFiles: Plugin = {
  name: 'pack-files',
  writeBundle: {
    sequential: true,
    async handler() {
      const names = await readdir(folder, { recursive: true });
      const packable = names.filter((name) => /\.(m?js|css|json|sf2)$/.test(name));
      await Promise.all(packable.map((name) => pack(join(folder, name))));
    },
  },
};

const offline = () =>
  VitePWA({
    strategies: 'injectManifest',
    srcDir: 'platform/installed',
    filename: 'serviceWorker.ts',
    outDir: folder,
    injectRegister: false,
    integration: { configureCustomSWViteBuild: (config) => void (config.logLevel = 'warn') },
    injectManifest: {
      rollupFormat: 'iife',
      globPatterns: ['index.html', '{code,assets}/**'],
      globIgnores: ['**/*.{br,gz}'],
      // All other files keep their names, and get a revision from their content.
      dontCacheBustURLsMatching: /^code\//,
      // The notation library has 7 MB.
      maximumFileSizeToCacheInBytes: 16 * 2 ** 20,
    },
    manifest: {
      name: 'Vellora',
      short_name: 'Vellora',
      description: 'Sheet music to find, read, hear and practise.',
      theme_color: palette.splash,
      background_color: palette.splash,
      icons: [192, 512].flatMap((size) =>
        (['any', 'maskable'] as const).map((purpose) => ({
          src: `/assets/icon-${size}.png`,
          sizes: `${size}x${size}`,
          type: 'image/png',
          purpose,
        })),
      ),
    },
  });

/** For the app's own build: not for the service's, nor for the pages that tests build beside it under another base. */
export const installable = (): Plugin[] =>
  [contentSecurityPolicy, markFirst, copyAssets, packFiles, ...offline()].map((plugin) => ({
    ...plugin,
    apply: ({ base }, { command }) => command === 'build' && !base,
    applyToEnvironment: ({ name }) => name === 'client',
  }));
