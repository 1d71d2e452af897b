import { useImperativeHandle, useRef } from 'react';
import { RecyclingList as DeviceList, type RecyclingListHandle, type RecyclingListProps } from '@platform';
import { useReconnection } from '@/core';

/**
 * The device's list tells of its end once. When the page that was asked for then has failed, the next swipe there asks
 * again, and so does the network when it's back. That no page is asked for twice is the owner's concern.
 */
export function RecyclingList<Item>({ ref, ...props }: RecyclingListProps<Item>) {
  const list = useRef<RecyclingListHandle>(null);
  useImperativeHandle(ref, () => list.current!, []);

  function askAgain() {
    if (props.data?.length && list.current?.getState().isNearEnd) props.onEndReached?.({ distanceFromEnd: 0 });
  }
  useReconnection(askAgain);
  return <DeviceList {...props} ref={list} onSwipe={props.onEndReached ? askAgain : undefined} />;
}
