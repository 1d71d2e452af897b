// Written by assets/make.mjs; change the drawings there.
import { brandColors } from '../tokens/brandColors';
import { colors } from '../tokens/colors';

/**
 * Drawings by icon name, each a list of paths that `AssetIcon` draws in a 24 by 24 box. A path
 * without `fill` stays hollow, and one without `stroke` gets no outline, even if the caller passes
 * these colors: the `stroke` prop has no effect on `ic_logo`, which only has fills. The colors
 * here are defaults that `tint` replaces. Paths are filled by the even-odd rule, so the tick
 * inside `ic_checkmark_checked` is a hole in the square. Tiny lines such as `h.01` show up as dots
 * thanks to the round line caps. The keys also form `AssetIconName`.
 */
export const vectorIcons = {
  ic_bell: [
    { d: 'M10.268 21a2 2 0 0 0 3.464 0', stroke: brandColors.contentPrimary },
    { d: 'M3.262 15.326A1 1 0 0 0 4 17h16a1 1 0 0 0 .74-1.673C19.41 13.956 18 12.499 18 8A6 6 0 0 0 6 8c0 4.499-1.411 5.956-2.738 7.326', stroke: brandColors.contentPrimary },
  ],
  ic_checkmark_checked: [
    { d: 'M7 3h10a4 4 0 0 1 4 4v10a4 4 0 0 1-4 4H7a4 4 0 0 1-4-4V7a4 4 0 0 1 4-4zM7 12.3l3.6 3.6 6.6-6.8-1.5-1.4-5.1 5.3-2.2-2.2z', fill: brandColors.accentBrand },
  ],
  ic_checkmark_unchecked: [
    { d: 'M5 3h14a2 2 0 0 1 2 2v14a2 2 0 0 1 -2 2h-14a2 2 0 0 1 -2 -2v-14a2 2 0 0 1 2 -2z', stroke: brandColors.contentTertiary },
  ],
  ic_chevron_right: [
    { d: 'm9 18 6-6-6-6', stroke: brandColors.contentPrimary },
  ],
  ic_close_small: [
    { d: 'M18 6 6 18', stroke: brandColors.contentPrimary },
    { d: 'm6 6 12 12', stroke: brandColors.contentPrimary },
  ],
  ic_favorite: [
    { d: 'M2 9.5a5.5 5.5 0 0 1 9.591-3.676.56.56 0 0 0 .818 0A5.49 5.49 0 0 1 22 9.5c0 2.29-1.5 4-3 5.5l-5.492 5.313a2 2 0 0 1-3 .019L5 15c-1.5-1.5-3-3.2-3-5.5', stroke: brandColors.contentPrimary },
  ],
  ic_favorite_filled: [
    { d: 'M2 9.5a5.5 5.5 0 0 1 9.591-3.676.56.56 0 0 0 .818 0A5.49 5.49 0 0 1 22 9.5c0 2.29-1.5 4-3 5.5l-5.492 5.313a2 2 0 0 1-3 .019L5 15c-1.5-1.5-3-3.2-3-5.5', fill: colors.contentError, stroke: colors.contentError },
  ],
  ic_filter: [
    { d: 'M10 5H3', stroke: brandColors.contentPrimary },
    { d: 'M12 19H3', stroke: brandColors.contentPrimary },
    { d: 'M14 3v4', stroke: brandColors.contentPrimary },
    { d: 'M16 17v4', stroke: brandColors.contentPrimary },
    { d: 'M21 12h-9', stroke: brandColors.contentPrimary },
    { d: 'M21 19h-5', stroke: brandColors.contentPrimary },
    { d: 'M21 5h-7', stroke: brandColors.contentPrimary },
    { d: 'M8 10v4', stroke: brandColors.contentPrimary },
    { d: 'M8 12H3', stroke: brandColors.contentPrimary },
  ],
  vo_reri_dividur: [
    { d: 'M3 5.5C6 4.3 9.5 4.5 12 6.5c2.5-2 6-2.2 9-1V18.5c-3-1.2-6.5-1-9 1-2.5-2-6-2.2-9-1z', stroke: brandColors.contentPrimary },
    { d: 'M12 6.5v13', stroke: brandColors.contentPrimary },
    { d: 'M6.5 9.5c1 0 2 .2 2.8.6', stroke: brandColors.contentPrimary },
    { d: 'M6.5 13c1 0 2 .2 2.8.6', stroke: brandColors.contentPrimary },
  ],
  ic_like: [
    { d: 'M15 5.88 14 10h5.83a2 2 0 0 1 1.92 2.56l-2.33 8A2 2 0 0 1 17.5 22H4a2 2 0 0 1-2-2v-8a2 2 0 0 1 2-2h2.76a2 2 0 0 0 1.79-1.11L12 2a3.13 3.13 0 0 1 3 3.88', stroke: brandColors.contentPrimary },
    { d: 'M7 10v12', stroke: brandColors.contentPrimary },
  ],
  ic_like_filled: [
    { d: 'M15 5.88 14 10h5.83a2 2 0 0 1 1.92 2.56l-2.33 8A2 2 0 0 1 17.5 22H4a2 2 0 0 1-2-2v-8a2 2 0 0 1 2-2h2.76a2 2 0 0 0 1.79-1.11L12 2a3.13 3.13 0 0 1 3 3.88', fill: brandColors.accentBrand, stroke: brandColors.accentBrand },
    { d: 'M7 10v12', fill: brandColors.accentBrand, stroke: brandColors.accentBrand },
  ],
  ic_logo: [
    { d: 'M2 3.8h3.8L12 18l-3.6 1z', fill: brandColors.accentBrand },
    { d: 'M7.7 19.7a3.7 2.8-20 1 0 7-2.5a3.7 2.8-20 1 0-7 2.5z', fill: brandColors.accentBrand },
    { d: 'M12.7 17.5 16.5 3.5h2.1L14.8 17.8z', fill: brandColors.accentBrand },
    { d: 'M17.1 3.5h1.5c.5 2.7 3.9 3.6 3.2 8-.9-2.5-2.7-3.5-4.9-3.8z', fill: brandColors.accentBrand },
  ],
  ic_menu_three_dots: [
    { d: 'M11 12a1 1 0 1 0 2 0a1 1 0 1 0 -2 0', fill: brandColors.contentPrimary, stroke: brandColors.contentPrimary },
    { d: 'M18 12a1 1 0 1 0 2 0a1 1 0 1 0 -2 0', fill: brandColors.contentPrimary, stroke: brandColors.contentPrimary },
    { d: 'M4 12a1 1 0 1 0 2 0a1 1 0 1 0 -2 0', fill: brandColors.contentPrimary, stroke: brandColors.contentPrimary },
  ],
  ic_offline: [
    { d: 'M12 20h.01', stroke: brandColors.contentPrimary },
    { d: 'M8.5 16.429a5 5 0 0 1 7 0', stroke: brandColors.contentPrimary },
    { d: 'M5 12.859a10 10 0 0 1 5.17-2.69', stroke: brandColors.contentPrimary },
    { d: 'M19 12.859a10 10 0 0 0-2.007-1.523', stroke: brandColors.contentPrimary },
    { d: 'M2 8.82a15 15 0 0 1 4.177-2.643', stroke: brandColors.contentPrimary },
    { d: 'M22 8.82a15 15 0 0 0-11.288-3.764', stroke: brandColors.contentPrimary },
    { d: 'm2 2 20 20', stroke: brandColors.contentPrimary },
  ],
  ic_problem: [
    { d: 'M2 12a10 10 0 1 0 20 0a10 10 0 1 0 -20 0', stroke: brandColors.contentPrimary },
    { d: 'M12 8L12 12', stroke: brandColors.contentPrimary },
    { d: 'M12 16L12.01 16', stroke: brandColors.contentPrimary },
  ],
  ic_radio_button_checked: [
    { d: 'M12 7a5 5 0 1 0 0 10a5 5 0 1 0 0-10z', fill: brandColors.accentBrand },
    { d: 'M2 12a10 10 0 1 0 20 0a10 10 0 1 0 -20 0', stroke: brandColors.accentBrand },
  ],
  ic_radio_button_unchecked: [
    { d: 'M2 12a10 10 0 1 0 20 0a10 10 0 1 0 -20 0', stroke: brandColors.contentTertiary },
  ],
  ic_search: [
    { d: 'm21 21-4.34-4.34', stroke: brandColors.contentPrimary },
    { d: 'M3 11a8 8 0 1 0 16 0a8 8 0 1 0 -16 0', stroke: brandColors.contentPrimary },
  ],
  ic_share: [
    { d: 'M15 5a3 3 0 1 0 6 0a3 3 0 1 0 -6 0', stroke: brandColors.contentPrimary },
    { d: 'M3 12a3 3 0 1 0 6 0a3 3 0 1 0 -6 0', stroke: brandColors.contentPrimary },
    { d: 'M15 19a3 3 0 1 0 6 0a3 3 0 1 0 -6 0', stroke: brandColors.contentPrimary },
    { d: 'M8.59 13.51L15.42 17.49', stroke: brandColors.contentPrimary },
    { d: 'M15.41 6.51L8.59 10.49', stroke: brandColors.contentPrimary },
  ],
  ic_star: [
    { d: 'M11.525 2.295a.53.53 0 0 1 .95 0l2.31 4.679a2.12 2.12 0 0 0 1.595 1.16l5.166.756a.53.53 0 0 1 .294.904l-3.736 3.638a2.12 2.12 0 0 0-.611 1.878l.882 5.14a.53.53 0 0 1-.771.56l-4.618-2.428a2.12 2.12 0 0 0-1.973 0L6.396 21.01a.53.53 0 0 1-.77-.56l.881-5.139a2.12 2.12 0 0 0-.611-1.879L2.16 9.795a.53.53 0 0 1 .294-.906l5.165-.755a2.12 2.12 0 0 0 1.597-1.16z', stroke: brandColors.contentPrimary },
  ],
  ic_star_filled: [
    { d: 'M11.525 2.295a.53.53 0 0 1 .95 0l2.31 4.679a2.12 2.12 0 0 0 1.595 1.16l5.166.756a.53.53 0 0 1 .294.904l-3.736 3.638a2.12 2.12 0 0 0-.611 1.878l.882 5.14a.53.53 0 0 1-.771.56l-4.618-2.428a2.12 2.12 0 0 0-1.973 0L6.396 21.01a.53.53 0 0 1-.77-.56l.881-5.139a2.12 2.12 0 0 0-.611-1.879L2.16 9.795a.53.53 0 0 1 .294-.906l5.165-.755a2.12 2.12 0 0 0 1.597-1.16z', fill: brandColors.contentPrimary, stroke: brandColors.contentPrimary },
  ],
  ic_star_filled_2: [
    { d: 'M11.525 2.295a.53.53 0 0 1 .95 0l2.31 4.679a2.12 2.12 0 0 0 1.595 1.16l5.166.756a.53.53 0 0 1 .294.904l-3.736 3.638a2.12 2.12 0 0 0-.611 1.878l.882 5.14a.53.53 0 0 1-.771.56l-4.618-2.428a2.12 2.12 0 0 0-1.973 0L6.396 21.01a.53.53 0 0 1-.77-.56l.881-5.139a2.12 2.12 0 0 0-.611-1.879L2.16 9.795a.53.53 0 0 1 .294-.906l5.165-.755a2.12 2.12 0 0 0 1.597-1.16z', fill: colors.yellow, stroke: colors.yellow },
  ],
  ic_tab_scores: [
    { d: 'M11.65 22H18a2 2 0 0 0 2-2V8a2.4 2.4 0 0 0-.706-1.706l-3.588-3.588A2.4 2.4 0 0 0 14 2H6a2 2 0 0 0-2 2v10.35', stroke: brandColors.contentPrimary },
    { d: 'M14 2v5a1 1 0 0 0 1 1h5', stroke: brandColors.contentPrimary },
    { d: 'M8 20v-7l3 1.474', stroke: brandColors.contentPrimary },
    { d: 'M4 20a2 2 0 1 0 4 0a2 2 0 1 0 -4 0', stroke: brandColors.contentPrimary },
  ],
  ic_tab_courses: [
    { d: 'M21.42 10.922a1 1 0 0 0-.019-1.838L12.83 5.18a2 2 0 0 0-1.66 0L2.6 9.08a1 1 0 0 0 0 1.832l8.57 3.908a2 2 0 0 0 1.66 0z', stroke: brandColors.contentPrimary },
    { d: 'M22 10v6', stroke: brandColors.contentPrimary },
    { d: 'M6 12.5V16a6 3 0 0 0 12 0v-3.5', stroke: brandColors.contentPrimary },
  ],
  ic_tab_books: [
    { d: 'M12 5v16', stroke: brandColors.contentPrimary },
    { d: 'M20.001 19A2 2 0 0 0 22 17V5a2 2 0 0 0-1.999-2L16 3.002A5 5 0 0 0 12 5a5 5 0 0 0-4-2H4a2 2 0 0 0-2 2v12a2 2 0 0 0 1.999 2H8a5 5 0 0 1 4 2 5 5 0 0 1 4-2z', stroke: brandColors.contentPrimary },
  ],
  ic_tab_library: [
    { d: 'm16 6 4 14', stroke: brandColors.contentPrimary },
    { d: 'M12 6v14', stroke: brandColors.contentPrimary },
    { d: 'M8 8v12', stroke: brandColors.contentPrimary },
    { d: 'M4 4v16', stroke: brandColors.contentPrimary },
  ],
  ic_tab_profile: [
    { d: 'M17.925 20.056a6 6 0 0 0-11.851.001', stroke: brandColors.contentPrimary },
    { d: 'M8 11a4 4 0 1 0 8 0a4 4 0 1 0 -8 0', stroke: brandColors.contentPrimary },
    { d: 'M2 12a10 10 0 1 0 20 0a10 10 0 1 0 -20 0', stroke: brandColors.contentPrimary },
  ],
  ic_hub_brass: [
    { d: 'M4 12a6 6 0 1 0 12 0a6 6 0 1 0-12 0', stroke: brandColors.contentPrimary },
    { d: 'M7.5 12a2.5 2.5 0 1 0 5 0a2.5 2.5 0 1 0-5 0', stroke: brandColors.contentPrimary },
    { d: 'M10 6V3.5H6.5', stroke: brandColors.contentPrimary },
    { d: 'M14.8 15.6c2 1.4 3.3 1.6 5.7.9l-4.3 4.8c.3-2.3-.1-3.6-1.9-5.2', stroke: brandColors.contentPrimary },
  ],
  ic_hub_disney: [
    { d: 'M10 5V3', stroke: brandColors.contentPrimary },
    { d: 'M14 5V3', stroke: brandColors.contentPrimary },
    { d: 'M15 21v-3a3 3 0 0 0-6 0v3', stroke: brandColors.contentPrimary },
    { d: 'M18 3v8', stroke: brandColors.contentPrimary },
    { d: 'M18 5H6', stroke: brandColors.contentPrimary },
    { d: 'M22 11H2', stroke: brandColors.contentPrimary },
    { d: 'M22 9v10a2 2 0 0 1-2 2H4a2 2 0 0 1-2-2V9', stroke: brandColors.contentPrimary },
    { d: 'M6 3v8', stroke: brandColors.contentPrimary },
  ],
  ic_hub_electronics: [
    { d: 'M2 13a2 2 0 0 0 2-2V7a2 2 0 0 1 4 0v13a2 2 0 0 0 4 0V4a2 2 0 0 1 4 0v13a2 2 0 0 0 4 0v-4a2 2 0 0 1 2-2', stroke: brandColors.contentPrimary },
  ],
  ic_hub_folk: [
    { d: 'M3 15a6 6 0 1 0 12 0a6 6 0 1 0-12 0', stroke: brandColors.contentPrimary },
    { d: 'M13.2 10.8 20 4', stroke: brandColors.contentPrimary },
    { d: 'M17.7 3.3 20.7 6.3', stroke: brandColors.contentPrimary },
    { d: 'M7 17l4-4', stroke: brandColors.contentPrimary },
  ],
  ic_hub_for_you: [
    { d: 'M11.017 2.814a1 1 0 0 1 1.966 0l1.051 5.558a2 2 0 0 0 1.594 1.594l5.558 1.051a1 1 0 0 1 0 1.966l-5.558 1.051a2 2 0 0 0-1.594 1.594l-1.051 5.558a1 1 0 0 1-1.966 0l-1.051-5.558a2 2 0 0 0-1.594-1.594l-5.558-1.051a1 1 0 0 1 0-1.966l5.558-1.051a2 2 0 0 0 1.594-1.594z', stroke: brandColors.contentPrimary },
    { d: 'M20 2v4', stroke: brandColors.contentPrimary },
    { d: 'M22 4h-4', stroke: brandColors.contentPrimary },
    { d: 'M2 20a2 2 0 1 0 4 0a2 2 0 1 0 -4 0', stroke: brandColors.contentPrimary },
  ],
  ic_hub_for_you_old: [
    { d: 'M11 14h2a2 2 0 0 0 0-4h-3c-.6 0-1.1.2-1.4.6L3 16', stroke: brandColors.contentPrimary },
    { d: 'm14.45 13.39 5.05-4.694C20.196 8 21 6.85 21 5.75a2.75 2.75 0 0 0-4.797-1.837.276.276 0 0 1-.406 0A2.75 2.75 0 0 0 11 5.75c0 1.2.802 2.248 1.5 2.946L16 11.95', stroke: brandColors.contentPrimary },
    { d: 'm2 15 6 6', stroke: brandColors.contentPrimary },
    { d: 'm7 20 1.6-1.4c.3-.4.8-.6 1.4-.6h4c1.1 0 2.1-.4 2.8-1.2l4.6-4.4a1 1 0 0 0-2.75-2.91', stroke: brandColors.contentPrimary },
  ],
  ic_hub_guitar: [
    { d: 'm11.9 12.1 4.514-4.514', stroke: brandColors.contentPrimary },
    { d: 'M20.1 2.3a1 1 0 0 0-1.4 0l-1.114 1.114A2 2 0 0 0 17 4.828v1.344a2 2 0 0 1-.586 1.414A2 2 0 0 1 17.828 7h1.344a2 2 0 0 0 1.414-.586L21.7 5.3a1 1 0 0 0 0-1.4z', stroke: brandColors.contentPrimary },
    { d: 'm6 16 2 2', stroke: brandColors.contentPrimary },
    { d: 'M8.23 9.85A3 3 0 0 1 11 8a5 5 0 0 1 5 5 3 3 0 0 1-1.85 2.77l-.92.38A2 2 0 0 0 12 18a4 4 0 0 1-4 4 6 6 0 0 1-6-6 4 4 0 0 1 4-4 2 2 0 0 0 1.85-1.23z', stroke: brandColors.contentPrimary },
  ],
  ic_hub_keyboard: [
    { d: 'M4 4h16a2 2 0 0 1 2 2v12a2 2 0 0 1 -2 2h-16a2 2 0 0 1 -2 -2v-12a2 2 0 0 1 2 -2z', stroke: brandColors.contentPrimary },
    { d: 'M6 8h4', stroke: brandColors.contentPrimary },
    { d: 'M14 8h.01', stroke: brandColors.contentPrimary },
    { d: 'M18 8h.01', stroke: brandColors.contentPrimary },
    { d: 'M2 12h20', stroke: brandColors.contentPrimary },
    { d: 'M6 12v4', stroke: brandColors.contentPrimary },
    { d: 'M10 12v4', stroke: brandColors.contentPrimary },
    { d: 'M14 12v4', stroke: brandColors.contentPrimary },
    { d: 'M18 12v4', stroke: brandColors.contentPrimary },
  ],
  ic_hub_marching_percussion: [
    { d: 'M4 7a8 3 0 1 0 16 0a8 3 0 1 0-16 0', stroke: brandColors.contentPrimary },
    { d: 'M4 7v10a8 3 0 0 0 16 0V7', stroke: brandColors.contentPrimary },
    { d: 'M4 9l4 10 4-9 4 9 4-10', stroke: brandColors.contentPrimary },
  ],
  ic_hub_kivoclass: [
    { d: 'M14 21v-3a2 2 0 0 0-4 0v3', stroke: brandColors.contentPrimary },
    { d: 'M18 4.933V21', stroke: brandColors.contentPrimary },
    { d: 'm4 6 7.106-3.79a2 2 0 0 1 1.788 0L20 6', stroke: brandColors.contentPrimary },
    { d: 'm6 11-3.52 2.147a1 1 0 0 0-.48.854V19a2 2 0 0 0 2 2h16a2 2 0 0 0 2-2v-5a1 1 0 0 0-.48-.853L18 11', stroke: brandColors.contentPrimary },
    { d: 'M6 4.933V21', stroke: brandColors.contentPrimary },
    { d: 'M10 9a2 2 0 1 0 4 0a2 2 0 1 0 -4 0', stroke: brandColors.contentPrimary },
  ],
  ic_hub_new_for_you: [
    { d: 'M10.268 21a2 2 0 0 0 3.464 0', stroke: brandColors.contentPrimary },
    { d: 'M15 8h6', stroke: brandColors.contentPrimary },
    { d: 'M18 5v6', stroke: brandColors.contentPrimary },
    { d: 'M20.002 14.464a9 9 0 0 0 .738.863A1 1 0 0 1 20 17H4a1 1 0 0 1-.74-1.673C4.59 13.956 6 12.499 6 8a6 6 0 0 1 8.75-5.332', stroke: brandColors.contentPrimary },
  ],
  ic_hub_percussion: [
    { d: 'm2 2 8 8', stroke: brandColors.contentPrimary },
    { d: 'm22 2-8 8', stroke: brandColors.contentPrimary },
    { d: 'M2 9a10 5 0 1 0 20 0a10 5 0 1 0 -20 0', stroke: brandColors.contentPrimary },
    { d: 'M7 13.4v7.9', stroke: brandColors.contentPrimary },
    { d: 'M12 14v8', stroke: brandColors.contentPrimary },
    { d: 'M17 13.4v7.9', stroke: brandColors.contentPrimary },
    { d: 'M2 9v8a10 5 0 0 0 20 0V9', stroke: brandColors.contentPrimary },
  ],
  ic_hub_piano: [
    { d: 'M10 13v4', stroke: brandColors.contentPrimary },
    { d: 'M14 13v4', stroke: brandColors.contentPrimary },
    { d: 'M18 13v4', stroke: brandColors.contentPrimary },
    { d: 'M2 13h20', stroke: brandColors.contentPrimary },
    { d: 'M22 11.5A3.5 3.5 0 0 0 18.5 8a3.52 3.52 0 0 1-3.173-2A7 7 0 0 0 2 9v10a2 2 0 0 0 2 2h16a2 2 0 0 0 2-2z', stroke: brandColors.contentPrimary },
    { d: 'M6 13v4', stroke: brandColors.contentPrimary },
  ],
  ic_hub_popular: [
    { d: 'M12 3q1 4 4 6.5t3 5.5a1 1 0 0 1-14 0 5 5 0 0 1 1-3 1 1 0 0 0 5 0c0-2-1.5-3-1.5-5q0-2 2.5-4', stroke: brandColors.contentPrimary },
  ],
  ic_hub_saxophone: [
    { d: 'M4 6.3 8.2 3h2.6A2.7 2.7 0 0 1 13.5 5.7V16a1.3 1.3 0 0 0 2.6 0v-3.4L14.8 10h6.4L20 12.6V16a5 5 0 0 1-10.3 0V6.4L5 7.6z', stroke: brandColors.contentPrimary },
    { d: 'M11.6 9.5h.01', stroke: brandColors.contentPrimary },
    { d: 'M11.6 12.8h.01', stroke: brandColors.contentPrimary },
    { d: 'M11.8 16h.01', stroke: brandColors.contentPrimary },
  ],
  ic_hub_strings: [
    { d: 'M12 2v8.5', stroke: brandColors.contentPrimary },
    { d: 'M10 3.5h4', stroke: brandColors.contentPrimary },
    { d: 'M10 6h4', stroke: brandColors.contentPrimary },
    { d: 'M12 9c-2.6 0-4.2 1-4.2 2.8 0 1.5 1 1.7 1 2.7 0 1.1-1.8 1.6-1.8 3.8C7 20.7 9.2 22 12 22s5-1.3 5-3.7c0-2.2-1.8-2.7-1.8-3.8 0-1 1-1.2 1-2.7C16.2 10 14.6 9 12 9z', stroke: brandColors.contentPrimary },
    { d: 'M10.4 18h3.2', stroke: brandColors.contentPrimary },
  ],
  ic_hub_trumpet: [
    { d: 'M2 8.7v4', stroke: brandColors.contentPrimary },
    { d: 'M2 10.7h12c3.5 0 6-1.2 8-4.2v8.4c-2-3-4.5-4.2-8-4.2', stroke: brandColors.contentPrimary },
    { d: 'M5.5 10.7v3.6a2.7 2.7 0 0 0 2.7 2.7h5.1a2.7 2.7 0 0 0 2.7-2.7v-3.6', stroke: brandColors.contentPrimary },
    { d: 'M8 10.7V7', stroke: brandColors.contentPrimary },
    { d: 'M10.8 10.7V7', stroke: brandColors.contentPrimary },
    { d: 'M13.6 10.7V7', stroke: brandColors.contentPrimary },
  ],
  ic_hub_video_game_tv: [
    { d: 'M6 11L10 11', stroke: brandColors.contentPrimary },
    { d: 'M8 9L8 13', stroke: brandColors.contentPrimary },
    { d: 'M15 12L15.01 12', stroke: brandColors.contentPrimary },
    { d: 'M18 10L18.01 10', stroke: brandColors.contentPrimary },
    { d: 'M17.32 5H6.68a4 4 0 0 0-3.978 3.59l-.017.152C2.604 9.416 2 14.456 2 16a3 3 0 0 0 3 3c1 0 1.5-.5 2-1l1.414-1.414A2 2 0 0 1 9.828 16h4.344a2 2 0 0 1 1.414.586L17 18c.5.5 1 1 2 1a3 3 0 0 0 3-3c0-1.545-.604-6.584-.685-7.258q-.01-.075-.017-.151A4 4 0 0 0 17.32 5', stroke: brandColors.contentPrimary },
  ],
  ic_hub_video_game_tv_2: [
    { d: 'm12.296 3.464 3.02 3.956', stroke: brandColors.contentPrimary },
    { d: 'M20.2 6 3 11l-.9-2.4c-.3-1.1.3-2.2 1.3-2.5l13.5-4c1.1-.3 2.2.3 2.5 1.3z', stroke: brandColors.contentPrimary },
    { d: 'M3 11h18v8a2 2 0 0 1-2 2H5a2 2 0 0 1-2-2z', stroke: brandColors.contentPrimary },
    { d: 'm6.18 5.276 3.1 3.899', stroke: brandColors.contentPrimary },
  ],
  ic_hub_voice: [
    { d: 'm11 7.601-5.994 8.19a1 1 0 0 0 .1 1.298l.817.818a1 1 0 0 0 1.314.087L15.09 12', stroke: brandColors.contentPrimary },
    { d: 'M16.5 21.174C15.5 20.5 14.372 20 13 20c-2.058 0-3.928 2.356-6 2s-2.775-3.369-1.5-4.5', stroke: brandColors.contentPrimary },
    { d: 'M11 7a5 5 0 1 0 10 0a5 5 0 1 0 -10 0', stroke: brandColors.contentPrimary },
  ],
  ic_hub_woodwings: [
    { d: 'M3 3l2.3 2.3', stroke: brandColors.contentPrimary },
    { d: 'M4.1 6.5 6.5 4.1 18 15.6 15.6 18z', stroke: brandColors.contentPrimary },
    { d: 'M14.4 20.8l6.4-6.4', stroke: brandColors.contentPrimary },
    { d: 'M8.6 8.6h.01', stroke: brandColors.contentPrimary },
    { d: 'M11.2 11.2h.01', stroke: brandColors.contentPrimary },
    { d: 'M13.8 13.8h.01', stroke: brandColors.contentPrimary },
  ],
};
