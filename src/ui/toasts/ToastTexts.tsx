/*
 * Renders a toast's title and the smaller text below it, leaving out whichever is missing, and
 * cuts them off after three lines and one line so that a toast stays low.
 */
import { StyleSheet, Text } from 'react-native';
import { colors } from '../tokens/colors';

export const ToastTexts = ({ title, text }: { title?: string | null; text?: string | null }) => (
  <>
    {!!title && (
      <Text numberOfLines={3} style={styles.title}>
        {title}
      </Text>
    )}
    {!!text && (
      <Text numberOfLines={1} style={styles.text}>
        {text}
      </Text>
    )}
  </>
);

const styles = StyleSheet.create({
  title: { color: colors.white, fontSize: 14, fontWeight: '500', lineHeight: 20 },
  text: { color: colors.white, fontSize: 12, lineHeight: 16 },
});
