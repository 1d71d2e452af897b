import type { Plugin } from 'vite';

/** Creates a plugin that changes a file of a library. The build of the app fails if there is nothing to change. */
export function patchLibrary(file: RegExp, patch: (code: string) => string): Plugin {
  let isPatched = false;
  return {
    name: `patch-library ${file}`,
    apply: 'build',
    applyToEnvironment: ({ name }) => name === 'client',
    transform: {
      filter: { id: file },
      handler(code) {
        const patchedCode = patch(code);
        isPatched ||= patchedCode !== code;
        return patchedCode;
      },
    },
    generateBundle() {
      // Pages that `buildSeparatePage` builds have a base, and don't use all libraries.
      if (isPatched || this.environment.config.base !== '/') return;
      this.error(
        `Nothing to patch in ${file}. If the library has changed, update the patch in tools/build or delete it.`,
      );
    },
  };
}
