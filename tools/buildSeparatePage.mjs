import { build } from 'vite';
import { buildFolderPath } from './buildFolder.mjs';

/** Builds a separate page, which is served next to the app under `/<name>/`. Returns its path. */
export async function buildSeparatePage(input, name) {
  await build({
    logLevel: 'warn',
    base: `/${name}/`,
    environments: {
      client: {
        build: {
          outDir: `${buildFolderPath}/app/${name}`,
          emptyOutDir: true,
          // These pages may import directly what the app loads on demand.
          rolldownOptions: { input, checks: { ineffectiveDynamicImport: false } },
        },
      },
    },
  });
  return `/${name}/${input}`;
}
