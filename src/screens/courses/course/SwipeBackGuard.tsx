import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { platform } from '@/core';

/** On iOS a drag from the left edge leaves the screen. Near the seek bar it was meant for the bar. */
export const SwipeBackGuard = ({ style }: { style: StyleProp<ViewStyle> }) =>
  platform.isIos ? <View onMoveShouldSetResponder={() => true} style={[styles.area, style]} /> : null;

const styles = StyleSheet.create({ area: { position: 'absolute', left: 0, width: 60 } });
