import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import type { Plugin } from 'vite';

/** Folders of the libraries in the app. The first two are only in the service worker and in the app's icons. */
const libraries = new Set(['node_modules/workbox-precaching', 'node_modules/lucide-static']);

function readNotice(folder: string) {
  const { name, version, license } = JSON.parse(readFileSync(`${folder}/package.json`, 'utf8'));
  const licenseFile = readdirSync(folder).find((file) => /^licen[cs]e/i.test(file));
  const text = licenseFile ? readFileSync(`${folder}/${licenseFile}`, 'utf8') : '';
  return `${name} ${version} (${license})\n\n${text}`;
}

/**
 * Writes licenses.txt, which contains NOTICE and the licenses of all libraries in the app. Vite's own `build.license`
 * leaves out libraries that only workers use. This plugin finds them, because it's also in `worker.plugins`.
 */
export const licensesPlugin: Plugin = {
  name: 'licenses',
  generateBundle(_, bundle) {
    for (const file of Object.values(bundle)) {
      for (const path of file.type === 'chunk' ? file.moduleIds : []) {
        const [folder] = /[^\0]*\/node_modules\/(@[^/]+\/)?[^/]+/.exec(path) ?? [];
        if (folder) libraries.add(folder);
      }
    }
  },
  // Only called for the app itself, after all of its workers are bundled.
  writeBundle({ dir }) {
    const notices = [readFileSync('NOTICE', 'utf8'), ...[...libraries].map(readNotice).sort()];
    writeFileSync(`${dir}/licenses.txt`, notices.join(`\n${'-'.repeat(80)}\n\n`));
  },
};
