import { StyleSheet } from 'react-native';
import { colors } from '@/ui';

export const sheetStyles = StyleSheet.create({
  sheet: { gap: 12, paddingHorizontal: 20, paddingTop: 8 },
  title: { fontSize: 20, lineHeight: 28, fontWeight: '600', color: colors.text900 },
  text: { fontSize: 16, lineHeight: 22, color: colors.gray700 },
  button: { marginTop: 12 },
});
