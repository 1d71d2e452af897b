/*
 * Draws a round dot and offers a wrapper that places it over any content. The wrapper's `View` is
 * the parent the dot is positioned in, and the children are rendered whether or not the dot is
 * shown.
 */
import { memo, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { colors } from '../tokens/colors';

interface BadgeProps {
  translateX?: number;
  translateY?: number;
  color?: string;
}

/** A dot in the top right corner of its parent that marks something new. */
export const Badge = memo(function Badge({
  translateX = 0,
  translateY = 0,
  color = colors.colorNotification,
}: BadgeProps) {
  return <View style={[styles.dot, { backgroundColor: color, transform: [{ translateX }, { translateY }] }]} />;
});

interface WrapperProps extends BadgeProps {
  isShow?: boolean;
  children?: ReactNode;
}

export const BadgeWrapper = memo(function BadgeWrapper({ isShow = true, children, ...badgeProps }: WrapperProps) {
  return (
    <View>
      {isShow && <Badge {...badgeProps} />}
      {children}
    </View>
  );
});

/**
 * The dot is rendered before the children, so without the `zIndex` they could cover it. With
 * `translateX` 6 and `translateY` -6, its center lies exactly on the corner.
 */
const styles = StyleSheet.create({
  dot: { position: 'absolute', top: 0, right: 0, zIndex: 100, width: 12, height: 12, borderRadius: 6 },
});
