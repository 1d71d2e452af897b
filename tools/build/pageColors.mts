import type { Plugin } from 'vite';
import { palette } from '../../assets/make/tokens.mjs';

/** Defines colors of the app as CSS variables, for index.html and the phone's own dialogs. */
export const pageColorsPlugin: Plugin = {
  name: 'page-colors',
  transformIndexHtml: () => [
    {
      tag: 'style',
      children: `:root { --accent: ${palette.accent}; --splash: ${palette.splash}; }`,
      injectTo: 'head-prepend',
    },
  ],
};
