/*
 * Shows a short text in a coloured box. The theme decides the colours and shape of the box, the
 * size decides the spacing and font of the text, and both are merged over shared base styles.
 */
import { StyleSheet, Text, type TextStyle, View, type ViewStyle } from 'react-native';
import { colors, styleConstants } from '@/ui';

const whiteText = { color: colors.white };
const mutedColor = '#7F94A6';
const createBadgeTheme = (backgroundColor: string) =>
  ({
    box: { justifyContent: 'center', width: 28, height: 18, backgroundColor },
    text: { ...whiteText, fontSize: 12, lineHeight: 16, fontWeight: '600' },
  }) as const;

/**
 * satisfies checks each entry but keeps the exact keys, from which Props derives the allowed theme
 * names.
 */
const themes = {
  active: { box: { backgroundColor: colors.active }, text: whiteText },
  membership: createBadgeTheme(colors.greenLabel),
  blocked: createBadgeTheme(colors.grayDisabled),
  grey: { box: { backgroundColor: colors.grey400, borderWidth: 1, borderColor: colors.white }, text: whiteText },
  rectangle: {
    box: { backgroundColor: colors.white, borderWidth: 1, borderColor: mutedColor },
    text: { color: mutedColor },
  },
  notification: {
    box: { paddingHorizontal: 4, borderRadius: 20, backgroundColor: styleConstants.COLOR_LABEL_CORAL },
    text: { ...whiteText, minWidth: 28 },
  },
} satisfies Record<string, { box: ViewStyle; text: TextStyle }>;

const smallText = { paddingHorizontal: 2, fontSize: 9, lineHeight: 12 };
/**
 * A size overrides just what it lists: xm sets no font size, so the base value of 14 stays.
 */
const sizes = {
  normal: { minWidth: 40, paddingVertical: 4, paddingHorizontal: 8 },
  medium: { minWidth: 40, paddingVertical: 2, paddingHorizontal: 4, fontWeight: '500' },
  xm: { paddingHorizontal: 8, lineHeight: 19 },
  small: smallText,
  xs: smallText,
} satisfies Record<string, TextStyle>;

interface Props {
  text: string;
  theme?: keyof typeof themes;
  size?: keyof typeof sizes;
}

/**
 * Later styles win, so the theme beats the size: a notification in normal size has a minimum width
 * of 28, not 40.
 */
export const Label = ({ text, theme = 'active', size = 'normal' }: Props) => (
  <View style={[styles.box, themes[theme].box]}>
    <Text style={[styles.text, sizes[size], themes[theme].text]}>{text}</Text>
  </View>
);

const styles = StyleSheet.create({
  box: { borderRadius: 4 },
  text: { fontSize: 14, lineHeight: 20, textAlign: 'center' },
});
