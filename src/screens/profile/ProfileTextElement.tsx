/*
 * Wraps the text in a button that has no action for a short tap. Text selection is off, so holding
 * a finger on it doesn't start selecting instead.
 */
import { Pressable, StyleSheet, Text } from 'react-native';
import { colors } from '@/ui';

/** Small text that opens another screen on a long press. */
export const ProfileTextElement = ({ text, onLongPress }: { text: string; onLongPress: () => void }) => (
  <Pressable role="button" onLongPress={onLongPress} style={styles.area}>
    <Text selectable={false} style={styles.text}>
      {text}
    </Text>
  </Pressable>
);

const styles = StyleSheet.create({
  area: { alignSelf: 'center', padding: 12 },
  text: { color: colors.gray500, fontSize: 12, lineHeight: 16, textAlign: 'center' },
});
