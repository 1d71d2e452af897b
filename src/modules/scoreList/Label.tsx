import { StyleSheet, Text, type TextStyle, View, type ViewStyle } from 'react-native';

const white = { color: '#FFFFFF' };
const mark = (backgroundColor: string) =>
  ({
    box: { justifyContent: 'center', width: 28, height: 18, backgroundColor },
    text: { ...white, fontSize: 12, lineHeight: 16, fontWeight: '600' },
  }) as const;

const themes = {
  active: { box: { backgroundColor: '#3AC696' }, text: white },
  membership: mark('#11965E'),
  blocked: mark('#E5E7EB'),
  grey: { box: { backgroundColor: '#78909C', borderWidth: 1, borderColor: '#FFFFFF' }, text: white },
  rectangle: {
    box: { backgroundColor: '#FFFFFF', borderWidth: 1, borderColor: '#7F94A6' },
    text: { color: '#7F94A6' },
  },
  notification: {
    box: { paddingHorizontal: 4, borderRadius: 20, backgroundColor: '#FC5E59' },
    text: { ...white, minWidth: 28 },
  },
} satisfies Record<string, { box: ViewStyle; text: TextStyle }>;

const small = { paddingHorizontal: 2, fontSize: 9, lineHeight: 12 };
const sizes = {
  normal: { minWidth: 40, paddingVertical: 4, paddingHorizontal: 8 },
  medium: { minWidth: 40, paddingVertical: 2, paddingHorizontal: 4, fontWeight: '500' },
  xm: { paddingHorizontal: 8, lineHeight: 19 },
  small,
  xs: small,
} satisfies Record<string, TextStyle>;

interface Props {
  text: string;
  theme?: keyof typeof themes;
  size?: keyof typeof sizes;
}

/** A small coloured chip. */
export const Label = ({ text, theme = 'active', size = 'normal' }: Props) => (
  <View style={[styles.box, themes[theme].box]}>
    <Text style={[styles.text, sizes[size], themes[theme].text]}>{text}</Text>
  </View>
);

const styles = StyleSheet.create({
  box: { borderRadius: 4 },
  text: { fontSize: 14, lineHeight: 20, textAlign: 'center' },
});
