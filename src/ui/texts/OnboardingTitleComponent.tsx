/*
 * Renders a large title between two thin lines, with an optional subtitle and closing line below.
 * One `color` paints the texts and the lines. The sizes are computed once, when the module loads,
 * while the language is read at each render to choose the line spacing of the title.
 */
import { memo, type ReactNode } from 'react';
import { type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native';
import { platform } from '@/core';
import { getAvailableLocale } from '@/locale';
import { layout } from '../layout/layout';
import { getResponsiveSizeExtended } from '../layout/responsiveSize';
import { colors } from '../tokens/colors';
import { design } from '../tokens/fonts';
import { AppText } from './AppText';

interface Props {
  /** A text, or the result of `replacerText`. */
  title: ReactNode;
  /**
   * Left out when falsy, so an empty string takes no space.
   */
  subTitle?: ReactNode;
  /** Color of the texts and of the lines around them. */
  color?: string;
  contentStyle?: StyleProp<ViewStyle>;
  /**
   * Overrides the default sizes, including those for tall characters, but not the color, since
   * `color` is applied last.
   */
  titleStyle?: StyleProp<TextStyle>;
  subTitleStyle?: StyleProp<TextStyle>;
  /**
   * Whether to draw the line at the bottom, which also appears without a subtitle.
   */
  isSubTitleBorder?: boolean;
}

/** Returns true for languages with tall characters, which would overlap in the title's tight lines. */
const isCjkLocale = () => /^(ja|ko|zh)/.test(getAvailableLocale());

export const OnboardingTitleComponent = memo(function OnboardingTitleComponent({
  title,
  subTitle,
  color = colors.text900,
  contentStyle,
  titleStyle,
  subTitleStyle,
  isSubTitleBorder,
}: Props) {
  return (
    <View style={[styles.content, contentStyle]}>
      <View style={[styles.titleBox, { borderColor: color }]}>
        <AppText
          role="heading"
          font="fDisplay56w400"
          rawText={title}
          style={[styles.title, isCjkLocale() && styles.cjkTitle, titleStyle, { color }]}
        />
      </View>
      {!!subTitle && (
        <AppText font="f16w400vf" rawText={subTitle} style={[styles.subTitle, subTitleStyle, { color }]} />
      )}
      {isSubTitleBorder && <View style={[styles.bottomLine, { backgroundColor: color }]} />}
    </View>
  );
});

/**
 * Keeps the lines of text short on a tablet, where the box can be wider than 500.
 */
const maxTextWidth = platform.isTablet ? 500 : '100%';

/**
 * `title` sets a line height of 40 for a font size of 44, less than the characters' own size.
 * `cjkTitle` changes that to 38 for 28, and has to follow `title` in the style list to win.
 */
const styles = StyleSheet.create({
  content: {
    width: '100%',
    maxWidth: layout.maxWidthTabletContainer,
    alignSelf: 'center',
    paddingHorizontal: platform.isTablet ? 0 : getResponsiveSizeExtended(20),
    zIndex: 10,
  },
  titleBox: { paddingVertical: getResponsiveSizeExtended(8), borderTopWidth: 1, borderBottomWidth: 1 },
  title: { fontSize: getResponsiveSizeExtended(44), lineHeight: getResponsiveSizeExtended(40), maxWidth: maxTextWidth },
  cjkTitle: { fontSize: getResponsiveSizeExtended(28), lineHeight: getResponsiveSizeExtended(38) },
  subTitle: {
    fontFamily: design.fontFamilyKivoSansRegular,
    fontSize: getResponsiveSizeExtended(16),
    lineHeight: getResponsiveSizeExtended(22),
    marginVertical: getResponsiveSizeExtended(12),
    maxWidth: maxTextWidth,
  },
  bottomLine: { height: 1, width: '100%' },
});
