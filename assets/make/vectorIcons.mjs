// Writes the path data of the app's vector icons to src/ui/registries/vectorIcons.ts.

import { writeFileSync } from 'node:fs';
import { getIconPaths } from './iconPaths.mjs';

/** Names of colors, not their values: the generated file imports them from the app's color tables. */
const ink = 'brandColors.contentPrimary';
const tertiary = 'brandColors.contentTertiary';
const brand = 'brandColors.accentBrand';

/**
 * Each helper returns one entry per path of the drawing. With a stroke and no fill, only the lines
 * show.
 */
const outline = (name, color = ink) => getIconPaths(name).map((d) => ({ d, stroke: color }));
/**
 * A fill without a stroke suits drawings whose paths are closed shapes.
 */
const area = (name, color = ink) => getIconPaths(name).map((d) => ({ d, fill: color }));
/**
 * Painting the stroke too makes the shape as large as its outlined version, so that an icon keeps
 * its size when it switches, as from `ic_favorite` to `ic_favorite_filled`.
 */
const filled = (name, color = ink) => getIconPaths(name).map((d) => ({ d, fill: color, stroke: color }));

/**
 * The keys become property names in the generated file without quotes, so they must be valid
 * identifiers. Where an icon combines drawings, as in `ic_radio_button_checked`, the paths keep
 * their order in the array.
 */
const icons = {
  ic_bell: outline('bell'),
  ic_checkmark_checked: area('tickedBox', brand),
  ic_checkmark_unchecked: outline('square', tertiary),
  ic_chevron_right: outline('chevron-right'),
  ic_close_small: outline('x'),
  ic_favorite: outline('heart'),
  ic_favorite_filled: filled('heart', 'colors.contentError'),
  ic_filter: outline('sliders-horizontal'),
  vo_reri_dividur: outline('publisher'),
  ic_like: outline('thumbs-up'),
  ic_like_filled: filled('thumbs-up', brand),
  ic_logo: area('logo', brand),
  ic_menu_three_dots: filled('ellipsis'),
  ic_offline: outline('wifi-off'),
  ic_problem: outline('circle-alert'),
  ic_radio_button_checked: [...area('disc', brand), ...outline('circle', brand)],
  ic_radio_button_unchecked: outline('circle', tertiary),
  ic_search: outline('search'),
  ic_share: outline('share-2'),
  ic_star: outline('star'),
  ic_star_filled: filled('star'),
  ic_star_filled_2: filled('star', 'colors.yellow'),

  ic_tab_scores: outline('file-music'),
  ic_tab_courses: outline('graduation-cap'),
  ic_tab_books: outline('book-open'),
  ic_tab_library: outline('library'),
  ic_tab_profile: outline('circle-user-round'),

  ic_hub_brass: outline('horn'),
  ic_hub_disney: outline('castle'),
  ic_hub_electronics: outline('audio-waveform'),
  ic_hub_folk: outline('banjo'),
  ic_hub_for_you: outline('sparkles'),
  ic_hub_for_you_old: outline('hand-heart'),
  ic_hub_guitar: outline('guitar'),
  ic_hub_keyboard: outline('keyboard-music'),
  ic_hub_marching_percussion: outline('snare'),
  ic_hub_kivoclass: outline('school'),
  ic_hub_new_for_you: outline('bell-plus'),
  ic_hub_percussion: outline('drum'),
  ic_hub_piano: outline('piano'),
  ic_hub_popular: outline('flame'),
  ic_hub_saxophone: outline('saxophone'),
  ic_hub_strings: outline('violin'),
  ic_hub_trumpet: outline('trumpet'),
  ic_hub_video_game_tv: outline('gamepad-2'),
  ic_hub_video_game_tv_2: outline('clapperboard'),
  ic_hub_voice: outline('mic-vocal'),
  ic_hub_woodwings: outline('clarinet'),
};

/**
 * Writes the color without quotes, as an expression such as `fill: brandColors.accentBrand`, and
 * leaves out a color that isn't set. The path data goes between single quotes, so it must not
 * contain any.
 */
const formatPath = ({ d, fill, stroke }) =>
  `    { d: '${d}'${fill ? `, fill: ${fill}` : ''}${stroke ? `, stroke: ${stroke}` : ''} },\n`;
const formatIcon = ([name, paths]) => `  ${name}: [\n${paths.map(formatPath).join('')}  ],\n`;

/**
 * Builds the whole file as text and replaces the existing one, so changes made there by hand are
 * lost. The two imports in the template must cover the color names used above: a name from another
 * table would need its own import.
 */
export function makeVectorIcons() {
  const source = `// Written by assets/make.mjs; change the drawings there.
import { brandColors } from '../tokens/brandColors';
import { colors } from '../tokens/colors';

export const vectorIcons = {\n${Object.entries(icons).map(formatIcon).join('')}};\n`;
  // Resolving the path against this module makes the result independent of the directory in which
  // the script is started.
  writeFileSync(new URL('../../src/ui/registries/vectorIcons.ts', import.meta.url), source);
}
