import { memo, type ReactNode } from 'react';
import { Text, type TextProps, type TextStyle } from 'react-native';
import { translate, type TranslateOptions, type TranslationKey } from '@/locale';
import { getResponsiveSizeExtended } from '../layout/responsiveSize';
import { brandColors, type BrandColorName } from '../tokens/brandColors';
import { colors, type ColorName } from '../tokens/colors';
import { brandFontsStyles, type FontName, type OldFontName, oldFontsStyles } from '../tokens/fonts';

export interface AppTextProps extends TextProps {
  font?: FontName;
  /** Size and weight in the system font. If `font` is also set, its font family is kept. */
  oldFont?: OldFontName;
  brandColor?: BrandColorName;
  /** Color of the older palette. Overrides `brandColor`. */
  oldColor?: ColorName;
  textAlign?: TextStyle['textAlign'];
  textTransform?: TextStyle['textTransform'];
  /** Whether to scale the font size to the type of device. */
  adaptiveSize?: boolean;
  /** Key of a translated text. Overrides `rawText`. */
  localized?: TranslationKey;
  localeArgs?: TranslateOptions;
  rawText?: ReactNode;
}

export const AppText = memo(function AppText({
  font,
  oldFont,
  brandColor = 'contentPrimary',
  oldColor,
  textAlign,
  textTransform,
  adaptiveSize,
  localized,
  localeArgs,
  rawText,
  style,
  children,
  ...rest
}: AppTextProps) {
  const baseStyle: TextStyle = {
    color: (oldColor ? colors[oldColor] : brandColors[brandColor]) ?? brandColors.contentPrimary,
    ...(textAlign && { textAlign }),
    ...(textTransform && { textTransform }),
    ...(font && brandFontsStyles[font]),
    ...(oldFont && oldFontsStyles[oldFont]),
  };
  if (adaptiveSize && baseStyle.fontSize) baseStyle.fontSize = getResponsiveSizeExtended(baseStyle.fontSize);
  return (
    <Text {...rest} style={[baseStyle, style]}>
      {localized ? translate(localized, localeArgs) : rawText}
      {children}
    </Text>
  );
});
