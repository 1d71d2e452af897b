/** Keeps those parts of react-native out of the start that only later screens use, or none. */

import type { Plugin } from 'vite';

const slider = '@react-native-community/slider';

/** The slider's build asks for react-native by `require`, which takes all that a module has. Its sources don't. */
const sliderFromSources: Plugin = {
  name: 'slider-from-sources',
  apply: 'build',
  enforce: 'pre',
  resolveId: {
    filter: { id: [new RegExp(`^${slider}$`), /^\.\/index$/] },
    handler(id, importer) {
      if (id === slider) return this.resolve(`${slider}/src/Slider.tsx`, importer);
      // Its index is one more `require`.
      return importer?.includes(slider) ? this.resolve('./RNCSliderNativeComponent', importer) : null;
    },
  },
};

/**
 * Two libraries `require` others, in case they are missing or to get them late. What is required starts in one piece with
 * all that it imports: here, with whatever any screen uses of react-native.
 */
const importForRequire: Plugin = {
  name: 'import-for-require',
  apply: 'build',
  transform: {
    filter: {
      id: [/bottom-tabs\/.*\/ScreenFallback\.js$/, /gesture-handler\/.*\/(GestureComponents|reanimatedWrapper)\.js$/],
    },
    handler(code) {
      const imports: string[] = [];
      const rest = code.replaceAll(/require\(('[\w-]+')\)/g, (_, name) => {
        imports.push(`import * as imported${imports.length} from ${name};`);
        return `imported${imports.length - 1}`;
      });
      return imports.join('') + rest;
    },
  },
};

/** The navigators need `Animated`; nobody needs `Animated.FlatList` and `Animated.SectionList`. */
const animatedWithoutLists: Plugin = {
  name: 'animated-without-lists',
  apply: 'build',
  transform: {
    filter: { id: /react-native-web\/.*\/Animated\/Animated\.js$/ },
    handler: (code) => code.replaceAll(/^(import (Flat|Section)List .*| {2}(Flat|Section)List,)$/gm, ''),
  },
};

export const leanReactNative = () => [sliderFromSources, importForRequire, animatedWithoutLists];
