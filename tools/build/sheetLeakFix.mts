/** Fixes a memory leak in the bottom sheet library, which never removes its listener for the window size. */

import type { Plugin } from 'vite';

export const sheetLeakFixPlugin: Plugin = {
  name: 'closed-sheets',
  apply: 'build',
  transform: {
    filter: { id: /bottom-sheet\/.*\/useAnimatedLayout\.js$/ },
    handler: (code) => code.replace(/\{\s*(Dimensions\.addEventListener\(.*\}\));\s*\}(?=, \[state\]\))/s, '$1.remove'),
  },
};
