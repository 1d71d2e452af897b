/*
 * Dims the area behind a bottom sheet in step with the sheet's position, and closes the sheet on a
 * tap if the caller allows it.
 */
import { StyleSheet } from 'react-native';
import { useBottomSheet } from '@gorhom/bottom-sheet';
import Animated, { interpolate, useAnimatedStyle, type SharedValue } from 'react-native-reanimated';
import { colors } from '../tokens/colors';
import { Backdrop } from './Backdrop';

interface Props {
  /** Position of the sheet: -1 if closed, 0 at its first snap point. */
  animatedIndex: SharedValue<number>;
  opacity: number;
  /** Whether a tap closes the sheet. */
  closesOnPress: boolean;
}

export function BottomSheetBackdrop({ animatedIndex, opacity, closesOnPress }: Props) {
  const { close } = useBottomSheet();
  // With an `opacity` of 0.7, index -0.5 gives 0.35. Clamping keeps 0.7 at index 1 and above.
  const animatedStyle = useAnimatedStyle(() => ({
    opacity: interpolate(animatedIndex.get(), [-1, 0], [0, opacity], 'clamp'),
  }));
  return (
    <Animated.View style={[StyleSheet.absoluteFill, styles.backdrop, animatedStyle]}>
      {closesOnPress && <Backdrop onPress={() => close()} />}
    </Animated.View>
  );
}

const styles = StyleSheet.create({ backdrop: { backgroundColor: colors.black } });
