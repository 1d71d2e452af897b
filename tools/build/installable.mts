/** Vite plugins that make the build an app that any static host can serve and a phone can install. */

import { cp, readdir, readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { runInNewContext } from 'node:vm';
import { brotliCompress, constants, gzip } from 'node:zlib';
import type { Plugin } from 'vite';
import { VitePWA } from 'vite-plugin-pwa';
import { palette } from '../../assets/make/tokens.mjs';
import { buildFolderPath } from '../buildFolder.mjs';
import { licensesPlugin } from './licenses.mjs';

const appFolder = `${buildFolderPath}/app`;

/** Only allows the app's own scripts, and workers from blobs, which the unzip library and the video player create. */
const policy = [
  "script-src 'self' 'wasm-unsafe-eval'",
  "worker-src 'self' blob:",
  "object-src 'none'",
  "base-uri 'none'",
].join('; ');

/** Adds the policy to the page itself, so that it applies on any host. */
const contentSecurityPolicy: Plugin = {
  name: 'content-security-policy',
  transformIndexHtml: () => [
    { tag: 'meta', attrs: { 'http-equiv': 'Content-Security-Policy', content: policy }, injectTo: 'head' },
  ],
};

/** Moves the style sheet below the logo in the page, so that browsers show the logo while the style sheet loads. */
const showLogoFirst: Plugin = {
  name: 'show-logo-first',
  transformIndexHtml: {
    order: 'post',
    handler(page) {
      const changedPage = page.replace(/(<link rel="stylesheet"[^>]*>)(.*)(?=<div id="root">)/s, '$2$1');
      if (changedPage === page) throw new Error("The page's style sheet wasn't found.");
      return changedPage;
    },
  },
};

/** The code in Verovio's module that decodes its embedded wasm binary, and the call that instantiates it. */
const packedBinary = /binaryDecode\('(?:[^'\\]|\\.)*'\)/s;
const instantiateCall = 'instantiateAsync(wasmBinary,wasmBinaryFile,info)';

/**
 * Copies Verovio as separate files, so that anyone can replace it with another version. Its wasm binary gets its own
 * file, which browsers compile while it loads and then cache.
 */
async function copyVerovio(sourceFolder: string, targetFolder: string) {
  await cp(`${sourceFolder}/verovio.mjs`, `${targetFolder}/verovio.js`);
  const moduleCode = await readFile(`${sourceFolder}/verovio-module.mjs`, 'utf8');
  const [binaryCode] = packedBinary.exec(moduleCode) ?? [];
  const [decoderCode] = /function binaryDecode\(.*?return o\}/s.exec(moduleCode) ?? [];
  if (!binaryCode || !decoderCode || !moduleCode.includes(instantiateCall))
    throw new Error("Verovio's wasm binary wasn't found.");
  await writeFile(`${targetFolder}/verovio.wasm`, runInNewContext(`${decoderCode};${binaryCode}`) as Uint8Array);
  // Browsers only compile the file while it loads if it has the right content type, which some web servers don't know.
  const loadingCall =
    "fetch(new URL('verovio.wasm',import.meta.url)).then(async(response)=>" +
    "response.headers.get('Content-Type')==='application/wasm'" +
    '?WebAssembly.instantiateStreaming(response,info)' +
    ':WebAssembly.instantiate(await response.arrayBuffer(),info))';
  await writeFile(
    `${targetFolder}/verovio-module.js`,
    moduleCode.replace(binaryCode, 'null').replace(instantiateCall, loadingCall),
  );
}

const copyAssets: Plugin = {
  name: 'copy-assets',
  async writeBundle() {
    const filter = (path: string) => !/^assets[/\\](make|screenshots)/.test(path);
    await cp('assets', `${appFolder}/assets`, { recursive: true, filter });
    await copyVerovio('node_modules/verovio/dist', `${appFolder}/assets/verovio`);
    // Leave out QuickJS, which would run the scripts of a PDF.
    const pdfOptions = { recursive: true, filter: (path: string) => !/quickjs/i.test(path) };
    for (const folder of ['wasm', 'standard_fonts', 'cmaps'])
      await cp(`node_modules/pdfjs-dist/${folder}`, `${appFolder}/assets/pdf/${folder}`, pdfOptions);
  },
};

async function compressFile(filePath: string) {
  const bytes = await readFile(filePath);
  // The highest quality takes half a minute, but only makes the files 10 % smaller.
  const params = { [constants.BROTLI_PARAM_QUALITY]: 5 };
  await writeFile(`${filePath}.br`, await promisify(brotliCompress)(bytes, { params }));
  await writeFile(`${filePath}.gz`, await promisify(gzip)(bytes));
}

const packFiles: Plugin = {
  name: 'pack-files',
  writeBundle: {
    sequential: true,
    async handler() {
      const fileNames = await readdir(appFolder, { recursive: true });
      const namesToCompress = fileNames.filter((name) => /\.(js|css|json|sf2|ttf|wasm)$/.test(name));
      await Promise.all(namesToCompress.map((name) => compressFile(join(appFolder, name))));
    },
  },
};

const createOfflinePlugin = () =>
  VitePWA({
    strategies: 'injectManifest',
    srcDir: 'platform/installed',
    filename: 'serviceWorker.ts',
    outDir: appFolder,
    injectRegister: false,
    integration: { configureCustomSWViteBuild: (config) => void (config.logLevel = 'warn') },
    injectManifest: {
      rollupFormat: 'iife',
      globPatterns: ['index.html', '{code,assets}/**'],
      globIgnores: [
        '**/{*.{br,gz,txt,LICENSE},LICENSE_*}',
        // The app's pages use the copies in `code/`. The other fonts are for PDF exports, which need a network anyway.
        'assets/fonts/**',
        // Rarely needed, so these are only loaded with a score that needs them.
        'code/tinos-{cyrillic,greek,latin-ext,vietnamese}*',
        'assets/pdf/{cmaps/**,wasm/*.js}',
      ],
      // The names of these files change with their content. All others need a revision.
      dontCacheBustURLsMatching: /^code\//,
      // Verovio has 7 MB, which is more than the default limit.
      maximumFileSizeToCacheInBytes: 16 * 2 ** 20,
    },
    manifest: {
      name: 'Vellora',
      short_name: 'Vellora',
      description: 'Sheet music to find, read, hear and practice.',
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

/** Only applies the plugins to the app itself, not to the service or the pages that `buildSeparatePage` builds. */
export const createPwaPlugins = (): Plugin[] =>
  [contentSecurityPolicy, showLogoFirst, copyAssets, licensesPlugin, packFiles, ...createOfflinePlugin()].map(
    (plugin) => ({
      ...plugin,
      apply: ({ base }, { command }) => command === 'build' && !base,
      applyToEnvironment: ({ name }) => name === 'client',
    }),
  );
