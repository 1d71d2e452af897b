/**
 * Lets lists keep their scroll position if they reload while another screen covers them. The list library then measures
 * their hidden rows as 0 px high, so that the list shrinks and scrolls to its top.
 */

import { patchLibrary } from './patchLibrary.mjs';

export const hiddenListFixPlugin = patchLibrary(/@legendapp\/list\/react-native\.web\.mjs$/, (code) =>
  code.replace(
    /(const rect = element\.getBoundingClientRect\(\);)(\s*setContainerLayoutBaseline\(element, rect\);)/,
    '$1 if (!rect.height && !rect.width) continue;$2',
  ),
);
