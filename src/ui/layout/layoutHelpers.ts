/*
 * Bundles the size functions, small-screen flags, font weights and a few helpers into one object.
 * The flags and weights are plain values, fixed at load, not functions.
 */
import { capitalizeFirstLetter } from '../texts/textHelpers';
import { fontWeight500, fontWeight600, fontWeight600Android } from './fontWeights';
import {
  getResponsiveSize,
  getResponsiveSizeExtended,
  isSmallScreenAndroid,
  isSmallScreenDevice,
  isSmallScreenIos,
  isSmallScreenIOSTablet,
  normalizeSize,
  responsiveSize,
} from './responsiveSize';

export const layoutHelpers = {
  getResponsiveSize,
  getResponsiveSizeExtended,
  normalizeSize,
  responsiveSize,
  isSmallScreenAndroid,
  isSmallScreenDevice,
  isSmallScreenIos,
  isSmallScreenIOSTablet,
  fontWeight500,
  fontWeight600,
  fontWeight600Android,
  // Wraps the address in the object form that React Native's `Image` takes as a source.
  getUriSourceByImageUrl: (uri: string) => ({ uri }),
  capitalizeFirstLetter,
};
