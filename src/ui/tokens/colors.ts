/*
 * Maps color names to values for styles and for props such as `oldColor`. Values shared with other
 * token files come from `palette`, so a change there also reaches `brandColors`. A name can exist
 * in both sets with different values: `contentTertiary` is `#A5B1C1` here, but `#A7A4A9` there.
 * Eight-digit values end with their opacity: `separator` ends in 1A, which is 26 of 255 or about
 * 10%, the same as in `borderSeparator`.
 */
import { palette } from './palette';

/** Colors of older screens, mostly named after their look. New code uses `brandColors`. */
export const colors = {
  // Blues and the brand violet
  blue100: '#DAECFE',
  blue500: '#4786E5',
  blue600: palette.accent,
  blue800: '#184283',
  deepBlue: '#1D3850',
  cyan: '#E4F3FE',
  focusedField: '#1F74BD',
  lightBlue: '#ECEFF1',
  link: palette.accent,
  brandColor: palette.brand,
  // Grays
  gray: '#EBEFF3',
  gray100: '#CFD8DC',
  gray200: palette.silver,
  grey400: palette.steel,
  gray500: palette.slate,
  gray600: '#546E7A',
  gray700: '#364152',
  gray800: '#37474f',
  gray900: '#263238',
  silverDeep: palette.steel,
  bottomSheetGray: palette.silver,
  grayDisabled: '#E5E7EB',
  // Text
  text: '#224766',
  text400: '#94A0B0',
  text900: palette.night,
  textPlaceholder: 'rgba(34, 71, 102, .5)',
  contentTertiary: '#A5B1C1',
  contentInactive: '#838F9F',
  additionalStaff: '#596980',
  // White, backgrounds and black
  white: palette.white,
  white100: '#F4F5F7',
  bgInstruments: palette.paper,
  bgHighlight: palette.paper,
  transparent: 'transparent',
  black: 'black',
  // Status and accents
  active: '#3AC696',
  green500: '#21B275',
  greenLabel: '#11965E',
  accentMonetization: '#11A265',
  orangeLabel: '#F17921',
  yellow: '#F19E38',
  summerColor: '#FACA15',
  red700: '#C81E1E',
  red900: '#9B1C1C',
  redError: '#E02424',
  error: '#D84244',
  contentError: '#C01616',
  contentWarning: '#C27803',
  notification: '#FF6E88',
  colorNotification: '#F05252',
  // Overlays and separators
  blackTransparent71: 'rgba(0, 0, 0, 0.71)',
  backdrop: '#1A202E8C',
  separator: '#1A202E1A',
  borderSeparator: 'rgba(26, 32, 46, 0.10)',
  blackWithOpacity: 'rgba(26, 32, 46, 0.76)',
  controlsBackground: 'rgba(26, 32, 46, 0.78)',
  // Score controls
  scoreControlButtonEnabled: 'rgba(16, 241, 255, 1)',
  scoreControlButtonBackgroundFocused: 'rgba(44, 102, 190, 0.1)',
  // Tours
  tourFirstStepBg: '#294F99',
  tourQuizContainer: 'rgba(26, 79, 159, 0.5)',
  tourUpdateBg: '#6254fd',
};

/**
 * Derived from the keys above, so a new color can be used as a name at once, and removing one
 * turns its typed uses into type errors.
 */
export type ColorName = keyof typeof colors;
