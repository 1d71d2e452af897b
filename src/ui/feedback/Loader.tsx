/*
 * Centers a spinner over its parent or on a white page. As an overlay it's absolutely positioned,
 * so it takes no space and its siblings keep their places. As a page it takes part in the layout
 * and fills the parent with `flex: 1`.
 */
import { memo } from 'react';
import { ActivityIndicator, StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { platform } from '@/core';
import { colors } from '../tokens/colors';

interface Props {
  color?: string;
  size?: 'small' | 'large' | number;
  /** Whether to render a white page instead of an overlay on the parent. */
  isFullScreen?: boolean;
  style?: StyleProp<ViewStyle>;
}

/**
 * Undefined leaves the spinner in its default color on iOS.
 */
const defaultColor = platform.isIos ? undefined : colors.blue600;

export const Loader = memo(function Loader({
  color = defaultColor,
  size = 'large',
  isFullScreen = false,
  style,
}: Props) {
  return (
    <View style={[styles.centered, isFullScreen ? styles.page : StyleSheet.absoluteFill, style]}>
      <ActivityIndicator size={size} color={color} />
    </View>
  );
});

const styles = StyleSheet.create({
  centered: { alignItems: 'center', justifyContent: 'center' },
  page: { flex: 1, width: '100%', backgroundColor: colors.white },
});
