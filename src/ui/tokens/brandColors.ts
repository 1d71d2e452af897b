import { palette } from './palette';

/** The semantic palette: colours by what they are for. */
export const brandColors = {
  // content
  contentPrimary: palette.ink,
  contentSecondary: '#6E5F79',
  contentTertiary: '#A7A4A9',
  contentInactive: '#9B989D',
  contentOnColor: palette.white,
  // background
  backgroundDefault: palette.white,
  backgroundHighlight: '#F9F7FA',
  backgroundInactive: '#F3F1F4',
  backgroundDisabled: '#E7E5EB',
  backgroundDisabledTransparent: 'rgba(229, 231, 235, 0.25)',
  backgroundInverse: palette.night,
  colorBackgroundInverse: palette.ink,
  // stroke
  strokeDefault: 'rgba(24, 0, 54, 0.1)',
  // accent
  accentBrand: palette.brand,
  // form
  formDefault: palette.silver,
  // status
  statusSuccess: '#017B22',
  // overlay
  overlayBackgroundModal: 'rgba(13, 13, 16, 0.4)',
  // additional
  additionalDefault: palette.accent,
  additionalDefaultSubdued: '#F5EEFF',
  additionalBeginnerSubdued: '#95E7D3',
  additionalBeginnerDefault: '#00271C',
  additionalIntermediateSubdued: '#F9C66D',
  additionalIntermediateDefault: '#410B00',
  additionalAdvancedSubdued: '#FFB8AA',
  additionalAdvancedDefault: '#3C0915',
  additionalStaff: palette.slate,
  // practice
  autogradeAccent: '#6F62FF',
  autogradeRecording: '#FF3542',
  autogradeResultsBackground: palette.violet,
  // other
  splash: palette.splash,
  ebooks: palette.violet,
};

export type BrandColorName = keyof typeof brandColors;

/** One light palette, no theme switching. */
export const brandLightColors = brandColors;

export const randomBrandColor = (source?: { base?: string }) => source?.base;
