/**
 * Colors that have several names. The other files in this folder, index.html and the pictures (see assets/make.mjs)
 * take them from here. The service has copies of some of them in service/files/brandColors.ts.
 */
export const palette = {
  /** Color of filled buttons, links, selected items, the focus ring and the phone's own dialogs. */
  accent: '#2E68C0',
  /** The brand's violet. */
  brand: '#6B5DFE',
  violet: '#695EFF',
  ink: '#180036',
  night: '#1A202E',
  white: '#FFFFFF',
  paper: '#F9FAFB',
  silver: '#D2D6DC',
  steel: '#78909C',
  slate: '#607087',
  /** Background of the logo while the app starts. */
  splash: '#260C44',
};
