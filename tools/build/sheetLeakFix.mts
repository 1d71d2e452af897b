/** The sheets' library never ends its subscription to the window's size, which would keep all that a closed sheet has drawn. */

import type { Plugin } from 'vite';

export const sheetLeakFix: Plugin = {
  name: 'closed-sheets',
  apply: 'build',
  transform: {
    filter: { id: /bottom-sheet\/.*\/useAnimatedLayout\.js$/ },
    handler: (code) => code.replace(/\{\s*(Dimensions\.addEventListener\(.*\}\));\s*\}(?=, \[state\]\))/s, '$1.remove'),
  },
};
