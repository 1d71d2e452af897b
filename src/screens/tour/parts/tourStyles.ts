import { StyleSheet } from 'react-native';
import { platform } from '@/core';
import { brandFonts, colors, layout, layoutHelpers } from '@/ui';

export const size = layoutHelpers.getResponsiveSizeExtended;

/** Styles that several steps use. */
export const tourStyles = StyleSheet.create({
  /** Full width on phones, and a centered column of limited width on larger screens. */
  column: {
    width: '100%',
    maxWidth: layout.maxWidthTabletContainer,
    alignSelf: 'center',
    paddingHorizontal: platform.isTablet ? 0 : size(20),
  },
  buttonText: { fontFamily: brandFonts.medium, fontSize: size(16), lineHeight: size(20) },
  /** Heading of a step in the classic design. */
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
