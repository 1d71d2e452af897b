import type { PropsWithChildren } from 'react';
import { type StyleProp, StyleSheet, View, type ViewProps, type ViewStyle } from 'react-native';
import { globalStyles } from './globalStyles';
import { layout } from './layout';

/** White body of a screen, which fills the available space. */
export const ScreenLayoutWrapperElement = ({ style, ...props }: ViewProps) => (
  <View {...props} style={[globalStyles.flex1FullWidthWhite, style]} />
);

/** Body of a screen, like `ScreenLayoutWrapperElement`, with horizontally centered content. */
export function RootViewScreenComponent({ children, style }: PropsWithChildren<{ style?: StyleProp<ViewStyle> }>) {
  return <ScreenLayoutWrapperElement style={[styles.centered, style]}>{children}</ScreenLayoutWrapperElement>;
}

/** Limits the width of its content, so that it stays readable in a wide window. */
export function RootViewTabletLayoutComponent({ children }: PropsWithChildren) {
  return <View style={styles.tablet}>{children}</View>;
}

const styles = StyleSheet.create({
  centered: { alignItems: 'center' },
  tablet: { flex: 1, width: '100%', maxWidth: layout.maxTabletWidth, alignSelf: 'center' },
});
