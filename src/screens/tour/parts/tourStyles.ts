import { StyleSheet } from 'react-native';
import { platform } from '@/core';
import { brandFonts, colors, layout, layoutHelpers } from '@/ui';

export const scaleSize = layoutHelpers.getResponsiveSizeExtended;

/** Styles that several steps use. */
export const tourStyles = StyleSheet.create({
  /** Full width on phones, and a centered column of limited width on larger screens. */
  column: {
    width: '100%',
    maxWidth: layout.maxWidthTabletContainer,
    alignSelf: 'center',
    paddingHorizontal: platform.isTablet ? 0 : scaleSize(20),
  },
  buttonText: { fontFamily: brandFonts.medium, fontSize: scaleSize(16), lineHeight: scaleSize(20) },
  /** Heading of a step in the classic design. */
  heading: {
    color: colors.text900,
    fontFamily: brandFonts.semibold,
    fontSize: scaleSize(26),
    lineHeight: scaleSize(33),
    textAlign: 'center',
  },
  text: {
    marginTop: scaleSize(10),
    color: colors.gray700,
    fontFamily: brandFonts.regular,
    fontSize: scaleSize(16),
    lineHeight: scaleSize(22),
    textAlign: 'center',
  },
});
