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
  const centreLine = radius - progressRingWidth / 2;
  const reach = centreLine + Math.max(bgRingWidth, progressRingWidth) / 2;
  const length = 2 * Math.PI * centreLine;
  // SVG draws circles clockwise from three o'clock.
  const turn = `rotate(${startDegrees - 90})${clockwise ? '' : ' scale(1 -1)'}`;

  return (
    <View style={[styles.centred, { width: 2 * radius, height: 2 * radius }]}>
      <Svg
        width={2 * reach}
        height={2 * reach}
        viewBox={`${-reach} ${-reach} ${2 * reach} ${2 * reach}`}
        style={[styles.ring, { top: radius - reach, left: radius - reach }]}
      >
        {progressRingWidth > bgRingWidth && (
          <Circle r={centreLine} fill="none" stroke={bgColor} strokeWidth={progressRingWidth} />
        )}
        <Circle r={centreLine} fill="none" stroke={ringBgColor} strokeWidth={bgRingWidth} />
        {percent > 0 && (
          <Circle
            r={centreLine}
            fill="none"
            stroke={ringColor}
            strokeWidth={progressRingWidth}
            strokeDasharray={[(length * percent) / 100, length]}
            transform={turn}
          />
        )}
      </Svg>
      {children}
    </View>
  );
});

const styles = StyleSheet.create({
  centred: { alignItems: 'center', justifyContent: 'center' },
  ring: { position: 'absolute' },
});
