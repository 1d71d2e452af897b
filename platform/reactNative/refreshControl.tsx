import './refreshControl.css';
import { type PointerEvent, type ReactNode, type TouchEvent, useRef, useState } from 'react';
import type { RefreshControlProps } from 'react-native';
import { View } from 'react-native-web';
import { getDeviceText } from '../texts';
import { ActivityIndicator } from './activityIndicator';

/** Distance in px that the user has to pull to refresh. */
const refreshDistance = 80;
/** Distance in px by which the spinner is moved down while refreshing. */
const refreshingOffset = 60;
/** Height in px of the area at the top of the list. The refresh button appears while the mouse is there. */
const hoverHeight = 40;

/** Tracks how far a finger pulls the list down from its top. Refreshes on release if that is far enough. */
function usePull(enabled: boolean, onRefresh?: () => void) {
  const startY = useRef<number | null>(null);
  const [distance, setDistance] = useState(0);

  const isAtTop = (wrapper: Element) => (wrapper.firstElementChild?.scrollTop ?? 0) <= 0;
  const endPull = () => {
    startY.current = null;
    setDistance(0);
  };

  return {
    distance,
    handlers: {
      onTouchStart({ currentTarget, touches }: TouchEvent) {
        if (enabled && isAtTop(currentTarget)) startY.current = touches[0]?.clientY ?? null;
      },
      onTouchMove({ currentTarget, touches }: TouchEvent) {
        if (startY.current === null) return;
        if (!isAtTop(currentTarget)) endPull();
        else setDistance(Math.max(0, (touches[0]?.clientY ?? 0) - startY.current));
      },
      onTouchEnd() {
        if (distance >= refreshDistance) onRefresh?.();
        endPull();
      },
      onTouchCancel: endPull,
    },
  };
}

/** Lets the user refresh a list by pulling it down. For mouse and keyboard, there is a button at the top. */
export function RefreshControl({
  refreshing,
  onRefresh,
  enabled = true,
  progressViewOffset = 0,
  tintColor,
  colors,
  style,
  children,
}: RefreshControlProps & { children?: ReactNode }) {
  const [isMouseNear, setMouseNear] = useState(false);
  const { distance, handlers } = usePull(enabled && !refreshing, onRefresh);

  const handlePointerMove = ({ currentTarget, clientY, pointerType }: PointerEvent) =>
    setMouseNear(pointerType === 'mouse' && clientY - currentTarget.getBoundingClientRect().top < hoverHeight);

  const offset = refreshing ? refreshingOffset : Math.min(distance, refreshDistance);
  const webProps = { ...handlers, onPointerMove: handlePointerMove, onPointerLeave: () => setMouseNear(false) };
  return (
    <View style={[{ flexShrink: 1, flexGrow: 1, overflow: 'hidden' }, style]} {...(webProps as object)}>
      {children}
      <div
        className="device-refresh-sign"
        data-pulled={distance > 0 || undefined}
        style={{ translate: `0 ${offset && offset + progressViewOffset}px` }}
      >
        {offset > 0 && (
          <ActivityIndicator animating={refreshing} hidesWhenStopped={false} color={tintColor ?? colors?.[0]} />
        )}
      </div>
      {enabled && !refreshing && (
        <button
          type="button"
          className="device-refresh"
          data-near={isMouseNear || undefined}
          onClick={() => onRefresh?.()}
        >
          {getDeviceText('device.refresh')}
        </button>
      )}
    </View>
  );
}
