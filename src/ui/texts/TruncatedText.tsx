import { memo, type ReactNode, useState } from 'react';
import { PixelRatio, type StyleProp, StyleSheet, Text, type TextStyle, View } from 'react-native';
import { measureTextWidth } from '@platform';

interface Props {
  text: string;
  /** Element to show after the text if it was cut. */
  badge?: ReactNode;
  textStyle?: StyleProp<TextStyle>;
  /** Width of a line in points, or null to never cut the text. */
  width: number | null;
  numberOfLines?: number;
  /** Whether to show the badge even if the text wasn't cut. */
  alwaysShowBadge?: boolean;
  alignBadge?: boolean;
}

const defaultFontSize = 14;

const getFontSize = (style: StyleProp<TextStyle>) =>
  (style && !Array.isArray(style) && StyleSheet.flatten(style).fontSize) || defaultFontSize;

/** Returns how many characters fit, based on their average width plus 10 percent. */
function getMaxLength(text: string, baseFontSize: number, availableWidth: number) {
  const fontSize = Math.round(baseFontSize * PixelRatio.getFontScale());
  return Math.floor(availableWidth / ((measureTextWidth(text, fontSize) / text.length) * 1.1));
}

/** A text that is cut so that a badge still fits on its last line. */
export const TruncatedText = memo(function TruncatedText({
  text,
  badge,
  textStyle,
  width,
  numberOfLines = 3,
  alwaysShowBadge = false,
  alignBadge = false,
}: Props) {
  const [badgeWidth, setBadgeWidth] = useState(0);
  const baseFontSize = getFontSize(textStyle);
  const canTruncate = width !== null && !!badge && numberOfLines >= 1;
  const maxLength = canTruncate ? getMaxLength(text, baseFontSize, width * numberOfLines - badgeWidth - 40) : 0;
  const visibleText = maxLength > 0 ? text.slice(0, maxLength) : text;
  const isTruncated = visibleText !== text;
  return (
    <Text style={textStyle}>
      {visibleText}
      {isTruncated && '…'}
      {'  '}
      {!!badge && (isTruncated || alwaysShowBadge) && (
        <View
          style={[{ height: baseFontSize }, alignBadge && styles.aligned]}
          onLayout={({ nativeEvent }) => setBadgeWidth(nativeEvent.layout.width)}
        >
          {badge}
        </View>
      )}
    </Text>
  );
});

const styles = StyleSheet.create({ aligned: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center' } });
