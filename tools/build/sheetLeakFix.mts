/** Fixes a memory leak of closed sheets, whose library never removes its listener for the window size. */

import type { Plugin } from 'vite';

export const sheetLeakFixPlugin: Plugin = {
  name: 'closed-sheets',
  apply: 'build',
  transform: {
    filter: { id: /bottom-sheet\/.*\/useAnimatedLayout\.js$/ },
    handler: (code) => code.replace(/\{\s*(Dimensions\.addEventListener\(.*\}\));\s*\}(?=, \[state\]\))/s, '$1.remove'),
  },
};
