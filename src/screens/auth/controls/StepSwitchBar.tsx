import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import type { TranslationKey } from '@/locale';
import { AppText, colors, CommonTouchable } from '@/ui';

interface Props {
  question?: TranslationKey;
  link: TranslationKey;
  onPress: () => void;
  style?: StyleProp<ViewStyle>;
}

/** The bar at the bottom of a sign-in step: for those who came to the wrong one. */
export function StepSwitchBar({ question, link, onPress, style }: Props) {
  return (
    <View style={[styles.bar, style]}>
      {question && <AppText localized={question} oldColor="text900" style={styles.text} />}
      <CommonTouchable onPress={onPress} hitSlop={12}>
        <AppText localized={link} oldColor="link" style={styles.text} />
      </CommonTouchable>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    width: '100%',
    paddingHorizontal: 12,
    paddingVertical: 24,
    backgroundColor: colors.gray,
  },
  text: { fontSize: 16, lineHeight: 20, fontWeight: '500' },
});
