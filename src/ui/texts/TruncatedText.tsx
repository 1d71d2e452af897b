import { memo, type ReactNode, useEffect, useState } from 'react';
import { PixelRatio, type StyleProp, StyleSheet, Text, type TextStyle, View } from 'react-native';
import { measureText } from '@platform';

interface Props {
  text: string;
  /** Stands behind the text. */
  badge?: ReactNode;
  textStyle?: StyleProp<TextStyle>;
  /** Of one line, in points. Null: the text is never cut. */
  width: number | null;
  numberOfLines?: number;
  /** Also behind a text that wasn't cut. */
  alwaysShowBadge?: boolean;
  alignBadge?: boolean;
}

const defaultFontSize = 14;
const uncut = -1;

const ownFontSize = (style: StyleProp<TextStyle>) =>
  (style && !Array.isArray(style) && StyleSheet.flatten(style).fontSize) || defaultFontSize;

/** How many characters fit, by their average width with a tenth to spare. */
const cutLength = (room: number, textWidth: number, textLength: number) =>
  Math.floor(room / ((textWidth / textLength) * 1.1));

/** Cuts a text so that a badge still fits on its last line. */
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
  const [length, setLength] = useState(uncut);
  const baseFontSize = ownFontSize(textStyle);
  const isCutting = width !== null && !!badge && numberOfLines >= 1;

  useEffect(() => {
    if (!isCutting) return undefined;
    let isCurrent = true;
    const fontSize = Math.round(baseFontSize * PixelRatio.getFontScale());
    const room = width * numberOfLines - badgeWidth - 40;
    void measureText({ text, fontSize }).then((measured) => {
      if (isCurrent) setLength(cutLength(room, measured.width, text.length));
    });
    return () => {
      isCurrent = false;
    };
  }, [isCutting, baseFontSize, badgeWidth, width, text, numberOfLines]);

  const shown = isCutting && length > 0 ? text.slice(0, length) : text;
  const isCut = shown !== text;
  return (
    <Text style={textStyle}>
      {shown}
      {isCut && '…'}
      {'  '}
      {!!badge && (isCut || alwaysShowBadge) && (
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
