import { useImperativeHandle, useRef } from 'react';
import { RecyclingList as DeviceList, type RecyclingListHandle, type RecyclingListProps } from '@platform';
import { useOnReconnect } from '@/core';

/**
 * A list that retries failed pages. The platform's list calls `onEndReached` only once at its end. This one calls it
 * again on each swipe there and when the network is back. Callers must make sure that no page is requested twice.
 */
export function RecyclingList<Item>({ ref, ...props }: RecyclingListProps<Item>) {
  const listRef = useRef<RecyclingListHandle>(null);
  useImperativeHandle(ref, () => listRef.current!, []);

  function retryNextPage() {
    if (props.data?.length && listRef.current?.getState().isNearEnd) props.onEndReached?.({ distanceFromEnd: 0 });
  }
  useOnReconnect(retryNextPage);
  return <DeviceList {...props} ref={listRef} onSwipe={props.onEndReached ? retryNextPage : undefined} />;
}
