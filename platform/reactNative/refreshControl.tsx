import './refreshControl.css';
import { type PointerEvent, type ReactNode, type TouchEvent, useRef, useState } from 'react';
import type { RefreshControlProps } from 'react-native';
import { View } from 'react-native-web';
import { getDeviceText } from '../texts';
import { ActivityIndicator } from './activityIndicator';

/** How far the finger pulls before a release refreshes, and how far the sign follows. */
const pullToRefresh = 80;
const restingPlace = 60;
const topEdge = 40;

/** The finger's way down from the top of the list. */
function usePull(enabled: boolean, onRefresh?: () => void) {
  const startY = useRef<number | null>(null);
  const [distance, setDistance] = useState(0);

  const isAtTop = (wrapper: Element) => (wrapper.firstElementChild?.scrollTop ?? 0) <= 0;
  const end = () => {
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
        if (!isAtTop(currentTarget)) end();
        else setDistance(Math.max(0, (touches[0]?.clientY ?? 0) - startY.current));
      },
      onTouchEnd() {
        if (distance >= pullToRefresh) onRefresh?.();
        end();
      },
      onTouchCancel: end,
    },
  };
}

/** Pull down at the top, or press the button that the mouse and the keyboard find there. */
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

  const followMouse = ({ currentTarget, clientY, pointerType }: PointerEvent) =>
    setMouseNear(pointerType === 'mouse' && clientY - currentTarget.getBoundingClientRect().top < topEdge);

  const way = refreshing ? restingPlace : Math.min(distance, pullToRefresh);
  const web = { ...handlers, onPointerMove: followMouse, onPointerLeave: () => setMouseNear(false) };
  return (
    <View style={[{ flexShrink: 1, flexGrow: 1, overflow: 'hidden' }, style]} {...(web as object)}>
      {children}
      <div
        className="device-refresh-sign"
        data-pulled={distance > 0 || undefined}
        style={{ translate: `0 ${way && way + progressViewOffset}px` }}
      >
        {way > 0 && (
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
