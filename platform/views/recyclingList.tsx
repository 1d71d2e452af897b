import { type Ref, useRef, type WheelEvent } from 'react';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { LegendList, type LegendListProps, type LegendListRef } from '@legendapp/list/react-native';
import { View } from 'react-native-web';
import { Keyboard } from '../reactNative/keyboard';
import { RefreshControl } from '../reactNative/refreshControl';
import { keepFocusOnPress, scrollEndDelay } from '../reactNative/scrollView';
import './recyclingList.css';

export type RecyclingListHandle = LegendListRef;
export type RecyclingListProps<Item> = LegendListProps<Item> & {
  ref?: Ref<RecyclingListHandle>;
  /**
   * Called with true while the list keeps moving after a swipe, and with false when it has stopped. After a tap, it's
   * only called with false.
   */
  onGlideChange?: (isGliding: boolean) => void;
  /** Called when a finger or wheel starts to move the list, even if it can't scroll any further. */
  onSwipe?: () => void;
};

/** Converts the padding names of React Native to CSS, because the list library passes them on unchanged. */
function toPageStyle(style: StyleProp<ViewStyle>) {
  const { paddingHorizontal: horizontal, paddingVertical: vertical, ...rest } = StyleSheet.flatten(style) ?? {};
  return {
    ...(horizontal !== undefined && { paddingLeft: horizontal, paddingRight: horizontal }),
    ...(vertical !== undefined && { paddingTop: vertical, paddingBottom: vertical }),
    ...rest,
  };
}

/** Style of the header and footer. Without it, views can't be centered there, and texts have no vertical margins. */
const columnStyle = { display: 'flex', flexDirection: 'column' } as const;

/** Reports when the list keeps moving after the finger is lifted. Scrolling with the wheel doesn't count. */
function useGlide(onGlideChange?: (isGliding: boolean) => void) {
  const scrollEndTimer = useRef<ReturnType<typeof setTimeout>>(undefined);
  function restartTimer() {
    clearTimeout(scrollEndTimer.current);
    scrollEndTimer.current = setTimeout(() => {
      scrollEndTimer.current = undefined;
      onGlideChange?.(false);
    }, scrollEndDelay);
  }
  function onScrollCapture() {
    if (!scrollEndTimer.current) return;
    onGlideChange?.(true);
    restartTimer();
  }
  return onGlideChange && { onTouchEnd: restartTimer, onScrollCapture };
}

function useSwipe(onSwipe?: () => void) {
  const hasMoved = useRef(false);
  const lastWheelTime = useRef(-Infinity);
  return {
    onTouchStart: () => void (hasMoved.current = false),
    onTouchMove() {
      if (!hasMoved.current) onSwipe?.();
      hasMoved.current = true;
    },
    onWheel({ timeStamp }: WheelEvent) {
      if (timeStamp - lastWheelTime.current > scrollEndDelay) onSwipe?.();
      lastWheelTime.current = timeStamp;
    },
  };
}

/**
 * A list that only renders the entries in view. Adds what the library leaves out in browsers: pull to refresh, hiding
 * the on-screen keyboard, and `onGlideChange`.
 */
export function RecyclingList<Item>({
  testID,
  style,
  contentContainerStyle,
  onRefresh,
  refreshing,
  scrollEnabled = true,
  keyboardDismissMode,
  keyboardShouldPersistTaps = 'never',
  onGlideChange,
  onSwipe,
  ...props
}: RecyclingListProps<Item>) {
  const swipeHandlers = useSwipe(onSwipe);
  const webProps = {
    ...useGlide(onGlideChange),
    ...swipeHandlers,
    onTouchMove() {
      swipeHandlers.onTouchMove();
      if (keyboardDismissMode === 'on-drag') Keyboard.dismiss();
    },
    onMouseDown: keyboardShouldPersistTaps === 'never' ? undefined : keepFocusOnPress,
    'data-testid': testID,
    'data-list': props.horizontal ? 'horizontal' : 'vertical',
    style: { flex: '1 1 auto', minHeight: 0, ...(!scrollEnabled && { overflowX: 'hidden', overflowY: 'hidden' }) },
    contentContainerStyle: toPageStyle(contentContainerStyle),
    ...(!props.horizontal && { ListHeaderComponentStyle: columnStyle, ListFooterComponentStyle: columnStyle }),
  };
  const list = <LegendList {...props} {...(webProps as object)} />;
  const frameStyle = [!props.horizontal && styles.filling, style];

  if (!onRefresh) return <View style={frameStyle}>{list}</View>;
  return (
    <RefreshControl refreshing={!!refreshing} onRefresh={onRefresh} style={frameStyle}>
      {list}
    </RefreshControl>
  );
}

const styles = StyleSheet.create({ filling: { flex: 1 } });
