/** Gestures on the score: tap, long press, swipe and pinch. Wheel movements and some keys also count as swipes. */

import { canScroll, createWheelSwipeHandler, SWIPE_DISTANCE } from '../../device/wheel';
import { dragThreshold } from '../../dragThreshold';

interface Point {
  x: number;
  y: number;
}

interface GestureListener {
  onTouchStart(point: Point): void;
  onTouchEnd(point: Point): void;
  onTap(point: Point): void;
  onLongPress(point: Point): void;
  onSwipe(direction: 'left' | 'right'): void;
  onPinchStart(): void;
  /** `factor` is 2 if the fingers are twice as far apart as at the start. */
  onPinch(factor: number): void;
  /** Called at the end of every pinch, even if the system cancels the touch. */
  onPinchEnd(): void;
}

/** Duration of a long press in ms. */
const LONG_PRESS_DURATION = 500;

const DIRECTION_BY_KEY: Partial<Record<string, 'left' | 'right'>> = {
  ArrowRight: 'left',
  PageDown: 'left',
  ArrowLeft: 'right',
  PageUp: 'right',
};

/**
 * Creates a handler for the keys that turn pages. Page Up and Page Down only do so once the page can't scroll further.
 * If the listener of `HardwareKeys` has a use for a key, only that listener gets it. Otherwise, only this handler does.
 */
const createKeyHandler = (element: HTMLElement, onSwipe: GestureListener['onSwipe']) => (event: KeyboardEvent) => {
  const direction = DIRECTION_BY_KEY[event.key];
  if (!direction || event.altKey || event.ctrlKey || event.metaKey) return;
  event.stopPropagation();
  const isScrollKey = event.key.startsWith('Page');
  if (event.type !== 'keydown' || (isScrollKey && canScroll(element, direction === 'left'))) return;
  // Otherwise, the key would scroll the new page.
  if (isScrollKey) event.preventDefault();
  onSwipe(direction);
};

/** Reports the gestures on an element. Returns a cleanup function. */
export function listenToGestures(element: HTMLElement, listener: GestureListener): () => void {
  const fingers = new Map<number, Point>();
  const abortController = new AbortController();
  let startPoint: Point | undefined; // where a single finger went down, unless it's a long press
  let initialFingerDistance = 0; // between the fingers when the pinch started, or 0 without a pinch
  let longPressTimer: ReturnType<typeof setTimeout> | undefined;

  const getPoint = ({ clientX, clientY }: PointerEvent | Touch): Point => {
    const { left, top } = element.getBoundingClientRect();
    return { x: clientX - left, y: clientY - top };
  };
  const getFingerDistance = (): number => {
    const [a, b] = [...fingers.values()];
    return a && b ? Math.hypot(a.x - b.x, a.y - b.y) : 0;
  };
  const isNearStart = (point: Point) =>
    startPoint && Math.hypot(point.x - startPoint.x, point.y - startPoint.y) < dragThreshold;

  function resetSingleTouch() {
    clearTimeout(longPressTimer);
    startPoint = undefined;
  }

  function endPinch() {
    if (!initialFingerDistance) return;
    initialFingerDistance = 0;
    listener.onPinchEnd();
  }

  function handlePointerDown(event: PointerEvent) {
    if (event.button > 0) return;
    const point = getPoint(event);
    fingers.set(event.pointerId, point);
    resetSingleTouch();
    listener.onTouchStart(point);
    if (fingers.size === 1) {
      startPoint = point;
      longPressTimer = setTimeout(() => {
        resetSingleTouch();
        listener.onLongPress(point);
      }, LONG_PRESS_DURATION);
    } else if (fingers.size === 2) {
      initialFingerDistance = getFingerDistance();
      listener.onPinchStart();
    }
  }

  function handlePointerMove(event: PointerEvent) {
    if (!fingers.has(event.pointerId)) return;
    const point = getPoint(event);
    fingers.set(event.pointerId, point);
    if (initialFingerDistance) listener.onPinch(getFingerDistance() / initialFingerDistance);
    else if (!isNearStart(point)) clearTimeout(longPressTimer);
  }

  function endSwipe(point: Point) {
    if (!startPoint) return;
    const [deltaX, deltaY] = [point.x - startPoint.x, point.y - startPoint.y];
    if (Math.abs(deltaX) >= SWIPE_DISTANCE && Math.abs(deltaX) > 2 * Math.abs(deltaY))
      listener.onSwipe(deltaX < 0 ? 'left' : 'right');
    resetSingleTouch();
  }

  function handlePointerUp(event: PointerEvent) {
    if (!fingers.delete(event.pointerId)) return;
    const point = getPoint(event);
    listener.onTouchEnd(point);
    endPinch();
    if (isNearStart(point)) listener.onTap(point);
    endSwipe(point);
  }

  function handlePointerCancel(event: PointerEvent) {
    if (!fingers.delete(event.pointerId)) return;
    listener.onTouchEnd(getPoint(event));
    endPinch();
    clearTimeout(longPressTimer);
  }

  /** Ends a swipe during which the browser has begun to scroll. The browser then cancels the pointer, but not the touch. */
  function handleTouchEnd({ touches, changedTouches: [touch] }: TouchEvent) {
    if (touch && !touches.length) endSwipe(getPoint(touch));
  }

  /** Recognizes a pinch even while the browser scrolls, when it reports no pointer for a second finger. */
  function handleTouchStart({ touches }: TouchEvent) {
    if (touches.length > 1) resetSingleTouch();
  }

  const { signal } = abortController;
  element.addEventListener('pointerdown', handlePointerDown, { signal });
  window.addEventListener('pointermove', handlePointerMove, { signal });
  window.addEventListener('pointerup', handlePointerUp, { signal });
  window.addEventListener('pointercancel', handlePointerCancel, { signal });
  window.addEventListener('touchstart', handleTouchStart, { signal });
  element.addEventListener('touchend', handleTouchEnd, { signal });
  const onSwipe = listener.onSwipe.bind(listener);
  const isEndlessLine = () => getComputedStyle(element).overflowX === 'auto';
  // Not passive, so that the handler can prevent the browser from scrolling.
  element.addEventListener('wheel', createWheelSwipeHandler(element, onSwipe, isEndlessLine), {
    signal,
    passive: false,
  });
  for (const eventType of ['keydown', 'keyup'] as const)
    element.addEventListener(eventType, createKeyHandler(element, onSwipe), { signal });
  // Like a long press on the first note in view, Enter moves the cursor there.
  element.addEventListener('keydown', ({ key }) => key === 'Enter' && listener.onLongPress({ x: 0, y: 0 }), { signal });
  element.addEventListener('contextmenu', (event) => event.preventDefault(), { signal });
  return () => {
    abortController.abort();
    endPinch();
    resetSingleTouch();
  };
}
