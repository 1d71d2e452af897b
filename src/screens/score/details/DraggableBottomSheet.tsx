import { type ReactNode, useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { type SharedValue, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { colors, SheetDragHandle } from '@/ui';
import { getNearestIndex } from './getNearestIndex';
import { useVerticalDrag } from './useVerticalDrag';

export interface DraggableBottomSheetProps {
  /** Heights at which the sheet may rest, besides its full one. */
  snapPoints: number[];
  initialSnapIndex: number;
  /** How much of the sheet shows; what stands above it follows. */
  visibleHeight: SharedValue<number>;
  /** How much further up a browser has scrolled the sheet, to show what a keyboard or a screen reader has reached. */
  scrolledBy: SharedValue<number>;
  /** After a drag, with the index of the point; the full height counts as one more. */
  onSwitchToSnapPoint?: (index: number) => void;
  children?: ReactNode;
}

const snapping = { duration: 100 };
const dimmed = 0.5;

/** The browser would leave the sheet scrolled up for good. */
function scrollBackWhenLeft(event: object) {
  const { currentTarget: box, relatedTarget: next } = event as { currentTarget: Element; relatedTarget: Node | null };
  if (!box.contains(next)) box.scrollTop = 0;
}

/** A sheet that is dragged up and down over what stands behind it, which stays in use unless the sheet is fully open. */
export function DraggableBottomSheet(props: DraggableBottomSheetProps) {
  const { snapPoints, initialSnapIndex, visibleHeight, scrolledBy, onSwitchToSnapPoint, children } = props;
  const initialHeight = snapPoints[initialSnapIndex] ?? 0;
  const [height, setHeight] = useState(0);
  const dimming = useSharedValue(0);

  const goToInitialPoint = useEffectEvent(() => {
    visibleHeight.set(withTiming(initialHeight));
    dimming.set(withTiming(0));
  });
  const place = `${snapPoints.join()}/${initialSnapIndex}`;
  useEffect(() => goToInitialPoint(), [place]);
  /** The place that the sheet was fully opened from; another one closes it. */
  const [openedFrom, setOpenedFrom] = useState<string>();

  const points = [...snapPoints, height];
  const fullIndex = snapPoints.length;
  const drag = useVerticalDrag({
    getStart: () => visibleHeight.get(),
    onMove: (next) => visibleHeight.set(Math.min(Math.max(next, Math.min(...points)), Math.max(...points))),
    onRelease() {
      const index = getNearestIndex(points, visibleHeight.get());
      visibleHeight.set(withTiming(points[index]!, snapping));
      dimming.set(withTiming(index === fullIndex ? dimmed : 0));
      setOpenedFrom(index === fullIndex ? place : undefined);
      onSwitchToSnapPoint?.(index);
    },
  });

  const backdrop = useAnimatedStyle(() => ({ backgroundColor: `rgba(0, 0, 0, ${dimming.get().toFixed(2)})` }));
  const position = useAnimatedStyle(() => ({
    // Out of sight, its buttons are out of a keyboard's reach.
    display: visibleHeight.get() > 0 ? 'flex' : 'none',
    transform: [{ translateY: height && height - visibleHeight.get() }],
  }));

  return (
    <View style={styles.room}>
      <Animated.View
        pointerEvents={openedFrom === place ? 'auto' : 'box-none'}
        onBlur={scrollBackWhenLeft}
        onScroll={({ currentTarget }) => scrolledBy.set((currentTarget as unknown as Element).scrollTop)}
        style={[styles.backdrop, backdrop]}
      >
        <Animated.View
          {...drag}
          onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height || height)}
          // Until it is measured, its place isn't known.
          style={[styles.sheet, { minHeight: initialHeight, opacity: height ? 1 : 0 }, position]}
        >
          <View style={styles.handle} />
          <SheetDragHandle>{children}</SheetDragHandle>
        </Animated.View>
      </Animated.View>
    </View>
  );
}

const styles = StyleSheet.create({
  room: { ...StyleSheet.absoluteFill, zIndex: 10, pointerEvents: 'box-none' },
  backdrop: { flex: 1, justifyContent: 'flex-end', overflow: 'hidden' },
  sheet: {
    userSelect: 'none',
    borderTopLeftRadius: 16,
    borderTopRightRadius: 16,
    backgroundColor: colors.white,
    boxShadow: '0 2px 10px rgba(0, 0, 0, 0.14)',
  },
  handle: {
    width: 36,
    height: 4,
    borderRadius: 2,
    marginVertical: 10,
    alignSelf: 'center',
    backgroundColor: colors.gray200,
  },
});
