import { memo, type PropsWithChildren } from 'react';
import { StyleSheet, View } from 'react-native';
import { Circle, Svg } from 'react-native-svg';
import { colors } from '../tokens/colors';

interface Props {
  percent?: number;
  /** Outer radius of the progress ring. The component is twice as wide and high. */
  radius?: number;
  bgRingWidth?: number;
  progressRingWidth?: number;
  ringColor?: string;
  ringBgColor?: string;
  /** Color behind the background ring. Only visible if the progress ring is wider than the background ring. */
  bgColor?: string;
  clockwise?: boolean;
  /** Angle at which the progress starts, clockwise from twelve o'clock. */
  startDegrees?: number;
}

/** A progress ring around its children. */
export const CircularProgress = memo(function CircularProgress({
  percent = 0,
  radius = 100,
  bgRingWidth = 12,
  progressRingWidth = 6,
  ringColor = colors.link,
  ringBgColor = colors.white,
  bgColor = colors.white,
  clockwise = true,
  startDegrees = 0,
  children,
}: PropsWithChildren<Props>) {
  // Both rings have the same center line, so a wider background ring extends beyond the component.
  const ringRadius = radius - progressRingWidth / 2;
  const outerRadius = ringRadius + Math.max(bgRingWidth, progressRingWidth) / 2;
  const circumference = 2 * Math.PI * ringRadius;
  // SVG draws circles clockwise from three o'clock.
  const transform = `rotate(${startDegrees - 90})${clockwise ? '' : ' scale(1 -1)'}`;

  return (
    <View style={[styles.centered, { width: 2 * radius, height: 2 * radius }]}>
      <Svg
        width={2 * outerRadius}
        height={2 * outerRadius}
        viewBox={`${-outerRadius} ${-outerRadius} ${2 * outerRadius} ${2 * outerRadius}`}
        style={[styles.ring, { top: radius - outerRadius, left: radius - outerRadius }]}
      >
        {progressRingWidth > bgRingWidth && (
          <Circle r={ringRadius} fill="none" stroke={bgColor} strokeWidth={progressRingWidth} />
        )}
        <Circle r={ringRadius} fill="none" stroke={ringBgColor} strokeWidth={bgRingWidth} />
        {percent > 0 && (
          <Circle
            r={ringRadius}
            fill="none"
            stroke={ringColor}
            strokeWidth={progressRingWidth}
            strokeDasharray={[(circumference * percent) / 100, circumference]}
            transform={transform}
          />
        )}
      </Svg>
      {children}
    </View>
  );
});

const styles = StyleSheet.create({
  centered: { alignItems: 'center', justifyContent: 'center' },
  ring: { position: 'absolute' },
});
