import type { Plugin } from 'vite';
import { palette } from '../../assets/make/tokens.mjs';

/** Colors of the app for index.html and the phone's own dialogs, as CSS variables such as `var(--accent)`. */
const colours = { accent: palette.accent, splash: palette.splash };

export const pageColorsPlugin: Plugin = {
  name: 'page-colours',
  transformIndexHtml: () => [
    {
      tag: 'style',
      children: `:root { ${Object.entries(colours)
        .map(([name, colour]) => `--${name}: ${colour};`)
        .join(' ')} }`,
      injectTo: 'head-prepend',
    },
  ],
};
