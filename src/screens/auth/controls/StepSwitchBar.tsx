/*
 * Lays out an optional question and a link in one centred row that wraps when the texts are too
 * long. What the link does is up to the caller's `onPress`.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import type { TranslationKey } from '@/locale';
import { AppText, colors, CommonTouchable } from '@/ui';

interface Props {
  /**
   * Without a question the link stands alone in the centre.
   */
  question?: TranslationKey;
  link: TranslationKey;
  onPress: () => void;
  style?: StyleProp<ViewStyle>;
}

/** Bar at the bottom of a step of the sign-in modal, with a link to another step. */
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
