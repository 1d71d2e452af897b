/*
 * Puts a text and a switch side by side, and uses the text as the accessible name of the switch
 * too. The parent owns the value and has to update it after `onValueChange`.
 */
import { StyleSheet, Text, View } from 'react-native';
import { Switcher } from '@/modules/profile/Switcher';
import { colors } from '@/ui';

interface Props {
  text: string;
  value: boolean;
  onValueChange: (value: boolean) => void;
}

export const SwitchRow = ({ text, ...switcherProps }: Props) => (
  <View style={styles.row}>
    <Text style={styles.text}>{text}</Text>
    <Switcher aria-label={text} {...switcherProps} />
  </View>
);

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingTop: 24, paddingHorizontal: 20 },
  text: { flex: 1, color: colors.text900, fontSize: 14, lineHeight: 20 },
});
