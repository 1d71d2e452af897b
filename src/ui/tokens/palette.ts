/**
 * Colours that go by several names. Each is written here alone: the tables beside this file, the page and, with
 * assets/make.mjs, the pictures take it from here.
 */
export const palette = {
  /** Filled buttons, links and whatever is chosen. The focus ring and the phone's own dialogs follow it. */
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
  /** Behind the mark while the app starts. */
  splash: '#260C44',
};
