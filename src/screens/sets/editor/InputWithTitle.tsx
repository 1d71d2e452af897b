import { StyleSheet, View } from 'react-native';
import { AppText, colors, Input, type InputProps } from '@/ui';

interface Props extends Pick<InputProps, 'value' | 'placeholder' | 'autoFocus'> {
  title: string;
  setValue: (text: string) => void;
  /** Whether the field has only one line. */
  small?: boolean;
}

export const InputWithTitle = ({ title, setValue, small, ...fieldProps }: Props) => (
  <View style={styles.block}>
    <AppText rawText={title} oldColor="text900" style={styles.caption} />
    <View style={[styles.frame, small && styles.small]}>
      <Input
        {...fieldProps}
        aria-label={title}
        onChangeText={setValue}
        multiline={!small}
        blurOnSubmit
        returnKeyType="done"
        spellCheck={false}
        autoCorrect={false}
        style={styles.field}
      />
    </View>
  </View>
);

const styles = StyleSheet.create({
  block: { gap: 4 },
  caption: { fontSize: 16, lineHeight: 24 },
  frame: { height: 112, borderWidth: 1, borderRadius: 6, borderColor: colors.gray200 },
  small: { height: 40 },
  // The input has its own border, which shows the focus. The margin places it on top of the frame's border.
  field: { margin: -1, paddingRight: 12, paddingVertical: 9, borderRadius: 6, color: colors.text900 },
});
