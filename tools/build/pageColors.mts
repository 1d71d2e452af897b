import type { Plugin } from 'vite';
import { palette } from '../../assets/make/tokens.mjs';

/** What the page and the phone's own dialogs share with the app: they ask for it as `var(--accent)`. */
const colours = { accent: palette.accent, splash: palette.splash };

export const pageColors: Plugin = {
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
