/** Fixes a memory leak in the bottom sheet library, which never removes its listener for the window size. */

import { patchLibrary } from './patchLibrary.mjs';

export const sheetLeakFixPlugin = patchLibrary(/bottom-sheet\/.*\/useAnimatedLayout\.js$/, (code) =>
  code.replace(/\{\s*(Dimensions\.addEventListener\(.*\}\));\s*\}(?=, \[state\]\))/s, '$1.remove'),
);
