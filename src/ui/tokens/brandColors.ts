/** The semantic palette: colours by what they are for. */
export const brandColors = {
  // content
  contentPrimary: '#180036',
  contentSecondary: '#6E5F79',
  contentTertiary: '#A7A4A9',
  contentInactive: '#9B989D',
  contentOnColor: '#FFFFFF',
  // background
  backgroundDefault: '#FFFFFF',
  backgroundHighlight: '#F9F7FA',
  backgroundInactive: '#F3F1F4',
  backgroundDisabled: '#E7E5EB',
  backgroundDisabledTransparent: 'rgba(229, 231, 235, 0.25)',
  backgroundInverse: '#1A202E',
  colorBackgroundInverse: '#180036',
  // stroke
  strokeDefault: 'rgba(24, 0, 54, 0.1)',
  // accent
  accentBrand: '#6B5DFE',
  // form
  formDefault: '#D2D6DC',
  // status
  statusSuccess: '#017B22',
  // overlay
  overlayBackgroundModal: 'rgba(13, 13, 16, 0.4)',
  // additional
  additionalDefault: '#2E68C0',
  additionalDefaultSubdued: '#F5EEFF',
  additionalBeginnerSubdued: '#95E7D3',
  additionalBeginnerDefault: '#00271C',
  additionalIntermediateSubdued: '#F9C66D',
  additionalIntermediateDefault: '#410B00',
  additionalAdvancedSubdued: '#FFB8AA',
  additionalAdvancedDefault: '#3C0915',
  additionalStaff: '#607087',
  // practice
  autogradeAccent: '#6F62FF',
  autogradeRecording: '#FF3542',
  autogradeResultsBackground: '#695EFF',
  // other
  splash: '#260C44',
  ebooks: '#695EFF',
};

export type BrandColorName = keyof typeof brandColors;

/** One light palette, no theme switching. */
export const brandLightColors = brandColors;

export const randomBrandColor = (source?: { base?: string }) => source?.base;
