import { type RefObject, useImperativeHandle, useLayoutEffect, useRef } from 'react';
import type { LayoutChangeEvent } from 'react-native';
import { RecyclingList as DeviceList, type RecyclingListHandle, type RecyclingListProps } from '@platform';
import { useOnReconnect } from '@/core';

/**
 * Keeps the same entry in view when the number of columns changes. Returns a layout handler, because the list can only
 * scroll there once it has its new size. If another screen covers the list, that's when it becomes visible again.
 */
function useStablePosition(listRef: RefObject<RecyclingListHandle | null>, columnCount?: number) {
  const position = useRef({ entry: undefined as unknown, isLost: false });
  useLayoutEffect(() => {
    const list = listRef.current!;
    return () => {
      const { entry, isLost } = position.current;
      if (isLost) return;
      // After a rotation and back, return to the previous entry, unless it's no longer in view.
      const { data, start, end } = list.getState();
      const isInView = data.slice(start, end + 1).includes(entry);
      position.current = { entry: isInView ? entry : data[start], isLost: true };
    };
  }, [listRef, columnCount]);

  return ({ nativeEvent: { layout } }: LayoutChangeEvent) => {
    const { entry, isLost } = position.current;
    if (!isLost || !layout.height) return;
    position.current.isLost = false;
    // After a new search, the entry is gone, and the list stays at its top.
    const index = listRef.current!.getState().data.indexOf(entry);
    if (index > 0) void listRef.current!.scrollToIndex({ index, animated: false });
  };
}

/**
 * A list that retries failed pages. The platform's list calls `onEndReached` only once at its end. This one calls it
 * again on each swipe there and when the network is back. Callers must make sure that no page is requested twice.
 */
export function RecyclingList<Item>({ ref, ...props }: RecyclingListProps<Item>) {
  const listRef = useRef<RecyclingListHandle>(null);
  useImperativeHandle(ref, () => listRef.current!, []);
  const handleLayout = useStablePosition(listRef, props.numColumns);

  function retryNextPage() {
    if (props.data?.length && listRef.current?.getState().isNearEnd) props.onEndReached?.({ distanceFromEnd: 0 });
  }
  useOnReconnect(retryNextPage);
  return (
    <DeviceList
      {...props}
      ref={listRef}
      onLayout={handleLayout}
      onSwipe={props.onEndReached ? retryNextPage : undefined}
    />
  );
}
