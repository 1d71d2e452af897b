import { palette } from './palette';

/** Colors named after their purpose. New code uses these. */
export const brandColors = {
  contentPrimary: palette.ink,
  contentSecondary: '#6E5F79',
  contentTertiary: '#A7A4A9',
  contentInactive: '#9B989D',
  contentOnColor: palette.white,
  backgroundDefault: palette.white,
  backgroundHighlight: '#F9F7FA',
  backgroundInactive: '#F3F1F4',
  backgroundDisabled: '#E7E5EB',
  backgroundDisabledTransparent: 'rgba(229, 231, 235, 0.25)',
  backgroundInverse: palette.night,
  colorBackgroundInverse: palette.ink,
  strokeDefault: 'rgba(24, 0, 54, 0.1)',
  accentBrand: palette.brand,
  formDefault: palette.silver,
  statusSuccess: '#017B22',
  overlayBackgroundModal: 'rgba(13, 13, 16, 0.4)',
  additionalDefault: palette.accent,
  additionalDefaultSubdued: '#F5EEFF',
  additionalBeginnerSubdued: '#95E7D3',
  additionalBeginnerDefault: '#00271C',
  additionalIntermediateSubdued: '#F9C66D',
  additionalIntermediateDefault: '#410B00',
  additionalAdvancedSubdued: '#FFB8AA',
  additionalAdvancedDefault: '#3C0915',
  additionalStaff: palette.slate,
  autogradeAccent: '#6F62FF',
  autogradeRecording: '#FF3542',
  autogradeResultsBackground: palette.violet,
  splash: palette.splash,
  ebooks: palette.violet,
};

export type BrandColorName = keyof typeof brandColors;

/** The same as `brandColors`, since the app has no dark theme. */
export const brandLightColors = brandColors;

/** Returns the given base color. Nothing is random, despite the name. */
export const randomBrandColor = (source?: { base?: string }) => source?.base;
