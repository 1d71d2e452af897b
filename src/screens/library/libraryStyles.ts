/*
 * Gives a screen that fills its parent on white.
 */
import { StyleSheet } from 'react-native';
import { colors } from '@/ui';

export const libraryStyles = StyleSheet.create({ screen: { flex: 1, backgroundColor: colors.white } });
