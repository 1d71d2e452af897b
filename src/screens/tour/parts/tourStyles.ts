import { StyleSheet } from 'react-native';
import { platform } from '@/core';
import { brandFonts, colors, layout, layoutHelpers } from '@/ui';

export const size = layoutHelpers.getResponsiveSizeExtended;

/** What all steps share. */
export const tourStyles = StyleSheet.create({
  /** As wide as a phone, and a readable column on anything wider. */
  column: {
    width: '100%',
    maxWidth: layout.maxWidthTabletContainer,
    alignSelf: 'center',
    paddingHorizontal: platform.isTablet ? 0 : size(20),
  },
  buttonText: { fontFamily: brandFonts.medium, fontSize: size(16), lineHeight: size(20) },
  /** The classic design's texts. */
  heading: {
    color: colors.text900,
    fontFamily: brandFonts.semibold,
    fontSize: size(26),
    lineHeight: size(33),
    textAlign: 'center',
  },
  text: {
    marginTop: size(10),
    color: colors.gray700,
    fontFamily: brandFonts.regular,
    fontSize: size(16),
    lineHeight: size(22),
    textAlign: 'center',
  },
});
