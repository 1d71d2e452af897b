import { memo } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import Animated, { interpolate, useAnimatedStyle, type SharedValue } from 'react-native-reanimated';
import { getResponsiveSizeExtended } from '../layout/responsiveSize';
import { colors } from '../tokens/colors';

interface Props {
  length: number;
  /** The carousel's position, as a page index with fractions. */
  progressValue: SharedValue<number>;
  backgroundColor?: string;
  inactiveBgColorDots?: string;
  dotSize?: number;
  /** The fills grow and shrink instead of sliding from dot to dot. */
  isScaleDots?: boolean;
  customContainerStyle?: StyleProp<ViewStyle>;
  customDotContainer?: StyleProp<ViewStyle>;
}

export const PaginationDots = memo(function PaginationDots({ customContainerStyle, ...dots }: Props) {
  return (
    <View style={[styles.row, customContainerStyle]}>
      {Array.from({ length: dots.length }, (_, index) => (
        <PaginationDotItem key={index} index={index} {...dots} />
      ))}
    </View>
  );
});

function PaginationDotItem(props: Omit<Props, 'customContainerStyle'> & { index: number }) {
  const { index, length, progressValue, backgroundColor, isScaleDots = false, customDotContainer } = props;
  const { inactiveBgColorDots = colors.white, dotSize = getResponsiveSizeExtended(8) } = props;
  const size = { width: dotSize, height: dotSize, borderRadius: dotSize / 2 };

  const fill = useAnimatedStyle(() => {
    const progress = progressValue.get();
    if (isScaleDots) {
      return { transform: [{ scale: interpolate(progress, [index - 1, index, index + 1], [0.4, 1, 0.4], 'clamp') }] };
    }
    // A looping carousel runs past its last page into the first: the first dot fills from there.
    const centre = index === 0 && progress > length - 1 ? length : index;
    return {
      transform: [
        { translateX: interpolate(progress, [centre - 1, centre, centre + 1], [-dotSize, 0, dotSize], 'clamp') },
      ],
    };
  });

  return (
    <View style={[styles.dot, size, { backgroundColor: inactiveBgColorDots }, customDotContainer]}>
      <Animated.View style={[size, { backgroundColor }, fill]} />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignSelf: 'center', justifyContent: 'space-between' },
  dot: { marginHorizontal: getResponsiveSizeExtended(4), overflow: 'hidden' },
});
