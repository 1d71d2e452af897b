/** Font families for styles that set `fontFamily` themselves. */
export const design = {
  fontFamilyKivoHarmony: 'Veruroz',
  fontFamilyKivoSymphony: 'KivoDisplay-Symphony',
  fontFamilyKivoSansRegular: 'KivoSans-Regular',
};

/**
 * The families that the text styles below are built from. `display` takes its value from `design`,
 * so changing `fontFamilyKivoHarmony` there alters the four display styles, but not `harmony`,
 * which repeats the same string.
 */
export const brandFonts = {
  regular: 'KivoSans-Regular',
  medium: 'KivoSans-Medium',
  semibold: 'KivoSans-Semibold',
  harmony: 'Veruroz',
  display: design.fontFamilyKivoHarmony,
};

/** Text styles. The weights in their names are only approximate, since the font family decides how bold a text is. */
export const brandFontsStyles = {
  f88w400display: { fontSize: 88, fontFamily: brandFonts.display },
  fDisplay56w400: { fontSize: 56, fontFamily: brandFonts.display },
  f56w400display: { fontSize: 56, fontFamily: brandFonts.display },
  f44w400display: { fontSize: 44, fontFamily: brandFonts.display },
  f20w400vf: { fontSize: 20, fontFamily: brandFonts.regular },
  f20w500vf: { fontSize: 20, fontFamily: brandFonts.semibold },
  f17w400vf: { fontSize: 17, fontFamily: brandFonts.regular },
  f17w450vf: { fontSize: 17, fontFamily: brandFonts.medium },
  f16w400vf: { fontSize: 16, fontFamily: brandFonts.regular },
  f15w400vf: { fontSize: 15, fontFamily: brandFonts.regular },
  f15w450: { fontSize: 15, fontFamily: brandFonts.medium },
  f15w500vf: { fontSize: 15, fontFamily: brandFonts.semibold },
  f14w400vf: { fontSize: 14, fontFamily: brandFonts.regular },
  f14w500vf: { fontSize: 14, fontFamily: brandFonts.medium },
  f13w400vf: { fontSize: 13, fontFamily: brandFonts.regular },
  f13w450vf: { fontSize: 13, fontFamily: brandFonts.medium },
  f13w500vf: { fontSize: 13, fontFamily: brandFonts.medium },
  f12w500vf: { fontSize: 12, fontFamily: brandFonts.semibold },
  f11w400vf: { fontSize: 11, fontFamily: brandFonts.regular },
  f11w450vf: { fontSize: 11, fontFamily: brandFonts.medium },
  f10w500vf: { fontSize: 10, fontFamily: brandFonts.medium },
  f10w500: { fontSize: 10, fontFamily: brandFonts.semibold },
};

/** Text styles in the system font. */
export const oldFontsStyles = {
  f16w500: { fontSize: 16, fontWeight: '500' },
  f14w500: { fontSize: 14, fontWeight: '500' },
  f14w400: { fontSize: 14 },
} as const;

/**
 * Look a style up before choosing its name, since equal weights in names can mean different
 * families: `f15w500vf` is semibold, but `f14w500vf` is medium.
 */
export type FontName = keyof typeof brandFontsStyles;
/**
 * These styles set no family, and `f14w400` sets no weight either. Combined with a `FontName`,
 * they therefore change only part of the style: `f20w500vf` with `f14w500` keeps the semibold
 * family, but gets size 14 and weight 500. `as const` keeps '500' a literal, as the type of
 * `fontWeight` requires.
 */
export type OldFontName = keyof typeof oldFontsStyles;
