import { build } from 'vite';
import { buildFolder } from './buildFolder.mjs';

/** Builds a page of its own beside the app, under `/<name>/`; returns its path. */
export async function buildPage(input, name) {
  await build({
    logLevel: 'warn',
    base: `/${name}/`,
    environments: {
      client: {
        build: {
          outDir: `${buildFolder}/app/${name}`,
          emptyOutDir: true,
          // Such a page may use at once what the app loads later.
          rolldownOptions: { input, checks: { ineffectiveDynamicImport: false } },
        },
      },
    },
  });
  return `/${name}/${input}`;
}
