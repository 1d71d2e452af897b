import type { PropsWithChildren } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { colors } from '../tokens/colors';
import { layout } from './layout';

/** The ground of a screen. */
export function RootViewScreenComponent({ children, style }: PropsWithChildren<{ style?: StyleProp<ViewStyle> }>) {
  return <View style={[styles.screen, style]}>{children}</View>;
}

/** Keeps content readable on a wide window. */
export function RootViewTabletLayoutComponent({ children }: PropsWithChildren) {
  return <View style={styles.tablet}>{children}</View>;
}

const styles = StyleSheet.create({
  screen: { flex: 1, width: '100%', alignItems: 'center', backgroundColor: colors.white },
  tablet: { flex: 1, width: '100%', maxWidth: layout.maxTabletWidth, alignSelf: 'center' },
});
