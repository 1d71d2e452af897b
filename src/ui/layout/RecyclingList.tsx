import { useImperativeHandle, useLayoutEffect, useRef } from 'react';
import { RecyclingList as DeviceList, type RecyclingListHandle, type RecyclingListProps } from '@platform';
import { useOnReconnect } from '@/core';

/**
 * A list that retries failed pages. The platform's list calls `onEndReached` only once at its end. This one calls it
 * again on each swipe there and when the network is back. Callers must make sure that no page is requested twice.
 */
export function RecyclingList<Item>({ ref, ...props }: RecyclingListProps<Item>) {
  const listRef = useRef<RecyclingListHandle>(null);
  useImperativeHandle(ref, () => listRef.current!, []);

  // Keep the first visible entry in view when the number of columns changes.
  const firstIndex = useRef(0);
  useLayoutEffect(() => {
    const list = listRef.current!;
    if (firstIndex.current > 0) void list.scrollToIndex({ index: firstIndex.current, animated: false });
    return () => void (firstIndex.current = list.getState().start);
  }, [props.numColumns]);

  function retryNextPage() {
    if (props.data?.length && listRef.current?.getState().isNearEnd) props.onEndReached?.({ distanceFromEnd: 0 });
  }
  useOnReconnect(retryNextPage);
  return <DeviceList {...props} ref={listRef} onSwipe={props.onEndReached ? retryNextPage : undefined} />;
}
