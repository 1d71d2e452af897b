/** Vite plugins that keep parts of react-native out of the startup code if the first screen doesn't use them. */

import { patchLibrary } from './patchLibrary.mjs';

/**
 * Replaces `require` with `import` in the code of a library. A required module loads at the start with everything that
 * it imports, which here includes every part of react-native that any screen uses.
 */
function replaceRequireWithImport(code: string) {
  const imports: string[] = [];
  const changedCode = code.replaceAll(/require\((['"][\w./-]+['"])\)/g, (_, name) => {
    imports.push(`import * as imported${imports.length} from ${name};`);
    return `imported${imports.length - 1}`;
  });
  return imports.join('') + changedCode;
}

/** Removes the unused `Animated.FlatList` and `Animated.SectionList`. The navigators need the rest of `Animated`. */
const removeAnimatedLists = (code: string) =>
  code.replaceAll(/^(import \w*(Flat|Section)List.*|\s+(Flat|Section)List\b.*,)$/gm, '');

export const createLeanReactNativePlugins = () => [
  patchLibrary(/bottom-tabs\/.*\/ScreenFallback\.js$/, replaceRequireWithImport),
  patchLibrary(/gesture-handler\/.*\/reanimatedWrapper\.js$/, replaceRequireWithImport),
  patchLibrary(/react-native-web\/.*\/Animated\/Animated\.js$/, removeAnimatedLists),
];
