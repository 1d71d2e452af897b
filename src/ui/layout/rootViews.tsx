import type { PropsWithChildren } from 'react';
import { type StyleProp, StyleSheet, View, type ViewProps, type ViewStyle } from 'react-native';
import { globalStyles } from './globalStyles';
import { layout } from './layout';

/** The body of a screen: white, and as large as there is room. */
export const ScreenLayoutWrapperElement = ({ style, ...props }: ViewProps) => (
  <View {...props} style={[globalStyles.flex1FullWidthWhite, style]} />
);

/** The same with its content centred. */
export function RootViewScreenComponent({ children, style }: PropsWithChildren<{ style?: StyleProp<ViewStyle> }>) {
  return <ScreenLayoutWrapperElement style={[styles.centred, style]}>{children}</ScreenLayoutWrapperElement>;
}

/** Keeps content readable on a wide window. */
export function RootViewTabletLayoutComponent({ children }: PropsWithChildren) {
  return <View style={styles.tablet}>{children}</View>;
}

const styles = StyleSheet.create({
  centred: { alignItems: 'center' },
  tablet: { flex: 1, width: '100%', maxWidth: layout.maxTabletWidth, alignSelf: 'center' },
});
