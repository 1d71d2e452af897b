import type { PropsWithChildren } from 'react';
import { StyleSheet, View } from 'react-native';
import { colors } from '../tokens/colors';

interface Props {
  size?: number;
  color?: string;
}

/** Round background for the icon of an empty list or page. */
export const IconDisc = ({ size = 92, color = colors.white100, children }: PropsWithChildren<Props>) => (
  <View style={[styles.disc, { width: size, height: size, borderRadius: size / 2, backgroundColor: color }]}>
    {children}
  </View>
);

const styles = StyleSheet.create({ disc: { alignItems: 'center', justifyContent: 'center' } });
