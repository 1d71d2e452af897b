import { type ReactNode, useEffect, useState } from 'react';
import { type LayoutChangeEvent, StyleSheet, View } from 'react-native';
import Animated, { type SharedValue, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { colors, SheetDragArea } from '@/ui';
import { getNearestIndex } from './getNearestIndex';
import { useVerticalDrag } from './useVerticalDrag';

export interface DraggableBottomSheetProps {
  /** Heights in px at which the sheet can rest, besides its full height. */
  snapPoints: number[];
  initialSnapIndex: number;
  /** Receives the visible height of the sheet in px, so that the controls above it can follow. */
  visibleHeight: SharedValue<number>;
  /** Receives the distance in px by which the browser has scrolled the sheet up to show a focused element. */
  scrollOffset: SharedValue<number>;
  /** Called after a drag with the index of the reached snap point. The full height comes last. */
  onSwitchToSnapPoint?: (index: number) => void;
  children?: ReactNode;
}

const snapAnimation = { duration: 100 };
const dimmedOpacity = 0.5;

/** Scrolls back when the focus leaves the sheet, because the browser doesn't. */
function resetScrollOnBlur(event: object) {
  const { currentTarget: container, relatedTarget: focusedElement } = event as {
    currentTarget: Element;
    relatedTarget: Node | null;
  };
  if (!container.contains(focusedElement)) container.scrollTop = 0;
}

/** Sheet that can be dragged up and down. What is behind it can be used unless the sheet is fully open. */
export function DraggableBottomSheet(props: DraggableBottomSheetProps) {
  const { snapPoints, initialSnapIndex, visibleHeight, scrollOffset, onSwitchToSnapPoint, children } = props;
  const initialHeight = snapPoints[initialSnapIndex] ?? 0;
  const [fullHeight, setFullHeight] = useState(0);
  const backdropOpacity = useSharedValue(0);

  const layoutKey = `${snapPoints.join()}/${initialSnapIndex}`;
  useEffect(() => {
    visibleHeight.set(withTiming(initialHeight));
    backdropOpacity.set(withTiming(0));
  }, [layoutKey, initialHeight, visibleHeight, backdropOpacity]);
  /** Value of `layoutKey` when the sheet was fully opened. If it changes, the sheet returns to its initial height. */
  const [openedLayoutKey, setOpenedLayoutKey] = useState<string>();
  if (openedLayoutKey && openedLayoutKey !== layoutKey) setOpenedLayoutKey(undefined);

  function handleLayout({ nativeEvent: { layout } }: LayoutChangeEvent) {
    if (!layout.height) return;
    setFullHeight(layout.height);
    // Texts wrap differently in a wider or narrower window.
    if (openedLayoutKey) visibleHeight.set(layout.height);
  }

  const allSnapPoints = [...snapPoints, fullHeight];
  const fullHeightIndex = snapPoints.length;
  const dragHandlers = useVerticalDrag({
    getStartHeight: () => visibleHeight.get(),
    onMove: (nextHeight) =>
      visibleHeight.set(Math.min(Math.max(nextHeight, Math.min(...allSnapPoints)), Math.max(...allSnapPoints))),
    onRelease() {
      const index = getNearestIndex(allSnapPoints, visibleHeight.get());
      visibleHeight.set(withTiming(allSnapPoints[index]!, snapAnimation));
      backdropOpacity.set(withTiming(index === fullHeightIndex ? dimmedOpacity : 0));
      setOpenedLayoutKey(index === fullHeightIndex ? layoutKey : undefined);
      onSwitchToSnapPoint?.(index);
    },
  });

  const backdropStyle = useAnimatedStyle(() => ({
    backgroundColor: `rgba(0, 0, 0, ${backdropOpacity.get().toFixed(2)})`,
  }));
  const positionStyle = useAnimatedStyle(() => ({
    // Hide the sheet completely, so that its buttons can't get the keyboard focus.
    display: visibleHeight.get() > 0 ? 'flex' : 'none',
    // Invisible until it's measured, because its position depends on its height. Both must change in the same frame.
    opacity: fullHeight ? 1 : 0,
    transform: [{ translateY: fullHeight && fullHeight - visibleHeight.get() }],
  }));

  return (
    <View style={styles.container}>
      <Animated.View
        pointerEvents={openedLayoutKey ? 'auto' : 'box-none'}
        onBlur={resetScrollOnBlur}
        onScroll={({ currentTarget }) => scrollOffset.set((currentTarget as unknown as Element).scrollTop)}
        style={[styles.backdrop, backdropStyle]}
      >
        <Animated.View
          {...dragHandlers}
          onLayout={handleLayout}
          style={[styles.sheet, { minHeight: initialHeight }, !!openedLayoutKey && styles.opened, positionStyle]}
        >
          <View style={styles.handle} />
          <SheetDragArea>{children}</SheetDragArea>
        </Animated.View>
      </Animated.View>
    </View>
  );
}

const styles = StyleSheet.create({
  container: { ...StyleSheet.absoluteFill, zIndex: 10, pointerEvents: 'box-none' },
  backdrop: { flex: 1, justifyContent: 'flex-end', overflow: 'hidden' },
  sheet: {
    flexShrink: 1,
    userSelect: 'none',
    borderTopLeftRadius: 16,
    borderTopRightRadius: 16,
    backgroundColor: colors.white,
    boxShadow: '0 2px 10px rgba(0, 0, 0, 0.14)',
  },
  // Only scrolls in a window that is lower than the details.
  opened: { overflow: 'auto' } as object,
  handle: {
    width: 36,
    height: 4,
    borderRadius: 2,
    marginVertical: 10,
    alignSelf: 'center',
    backgroundColor: colors.gray200,
  },
});
