import { memo } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import Animated, { interpolate, useAnimatedStyle, type SharedValue } from 'react-native-reanimated';
import { getResponsiveSizeExtended } from '../layout/responsiveSize';
import { colors } from '../tokens/colors';

interface Props {
  length: number;
  /** Position of the carousel: a page index, with a fraction while it moves between two pages. */
  progressValue: SharedValue<number>;
  backgroundColor?: string;
  inactiveBgColorDots?: string;
  dotSize?: number;
  /** Whether the fill of each dot grows and shrinks instead of sliding to the next dot. */
  isScaleDots?: boolean;
  customContainerStyle?: StyleProp<ViewStyle>;
  customDotContainer?: StyleProp<ViewStyle>;
}

export const PaginationDots = memo(function PaginationDots({ customContainerStyle, ...dotProps }: Props) {
  return (
    <View style={[styles.row, customContainerStyle]}>
      {Array.from({ length: dotProps.length }, (_, index) => (
        <PaginationDotItem key={index} index={index} {...dotProps} />
      ))}
    </View>
  );
});

function PaginationDotItem(props: Omit<Props, 'customContainerStyle'> & { index: number }) {
  const { index, length, progressValue, backgroundColor, isScaleDots = false, customDotContainer } = props;
  const { inactiveBgColorDots = colors.white, dotSize = getResponsiveSizeExtended(8) } = props;
  const circleStyle = { width: dotSize, height: dotSize, borderRadius: dotSize / 2 };

  const fillStyle = useAnimatedStyle(() => {
    const progress = progressValue.get();
    if (isScaleDots) {
      return { transform: [{ scale: interpolate(progress, [index - 1, index, index + 1], [0.4, 1, 0.4], 'clamp') }] };
    }
    // A looping carousel goes on from the last page to index `length`, which is the first page again.
    const pageIndex = index === 0 && progress > length - 1 ? length : index;
    return {
      transform: [
        {
          translateX: interpolate(progress, [pageIndex - 1, pageIndex, pageIndex + 1], [-dotSize, 0, dotSize], 'clamp'),
        },
      ],
    };
  });

  return (
    <View style={[styles.dot, circleStyle, { backgroundColor: inactiveBgColorDots }, customDotContainer]}>
      <Animated.View style={[circleStyle, { backgroundColor }, fillStyle]} />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignSelf: 'center', justifyContent: 'space-between' },
  dot: { marginHorizontal: getResponsiveSizeExtended(4), overflow: 'hidden' },
});
