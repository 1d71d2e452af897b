/** Gestures on the score: tap, long press, swipe and pinch. Wheel movements and some keys also count as swipes. */

import { canScroll, createWheelSwipeHandler, SWIPE_DISTANCE } from '../../device/wheel';

interface Point {
  x: number;
  y: number;
}

interface GestureListener {
  touchStart(point: Point): void;
  touchEnd(point: Point): void;
  tap(point: Point): void;
  longPress(point: Point): void;
  swipe(direction: 'left' | 'right'): void;
  pinchStart(): void;
  /** `factor` is 2 if the fingers are twice as far apart as at the start. */
  pinch(factor: number): void;
  /** Called at the end of every pinch, even if the system cancels the touch. */
  pinchEnd(): void;
}

/** Duration of a long press in ms. */
const LONG_PRESS = 500;
/** Movement in px below which a finger counts as still. */
const STILL = 10;

const KEYS: Partial<Record<string, 'left' | 'right'>> = {
  ArrowRight: 'left',
  PageDown: 'left',
  ArrowLeft: 'right',
  PageUp: 'right',
};

/**
 * Creates a handler for the keys that turn pages. Page Up and Page Down only do so once the page can't scroll further.
 * If the listener of `HardwareKeys` has a use for a key, only that listener gets it. Otherwise, only this handler does.
 */
const followKeys = (element: HTMLElement, swipe: GestureListener['swipe']) => (event: KeyboardEvent) => {
  const direction = KEYS[event.key];
  if (!direction || event.altKey || event.ctrlKey || event.metaKey) return;
  event.stopPropagation();
  const scrolls = event.key.startsWith('Page');
  if (event.type !== 'keydown' || (scrolls && canScroll(element, direction === 'left'))) return;
  // Otherwise, the key would scroll the new page.
  if (scrolls) event.preventDefault();
  swipe(direction);
};

/** Reports the gestures on an element. Returns a cleanup function. */
export function listenToGestures(element: HTMLElement, listener: GestureListener): () => void {
  const fingers = new Map<number, Point>();
  const stopping = new AbortController();
  let start: Point | undefined; // where a single finger went down, unless it's a long press
  let startDistance = 0; // between the fingers when the pinch started, or 0 without a pinch
  let longPress: ReturnType<typeof setTimeout> | undefined;

  const pointOf = (event: PointerEvent): Point => {
    const { left, top } = element.getBoundingClientRect();
    return { x: event.clientX - left, y: event.clientY - top };
  };
  const distance = (): number => {
    const [a, b] = [...fingers.values()];
    return a && b ? Math.hypot(a.x - b.x, a.y - b.y) : 0;
  };
  const isStill = (point: Point) => start && Math.hypot(point.x - start.x, point.y - start.y) < STILL;

  function endSingle() {
    clearTimeout(longPress);
    start = undefined;
  }

  function endPinch() {
    if (!startDistance) return;
    startDistance = 0;
    listener.pinchEnd();
  }

  function down(event: PointerEvent) {
    if (event.button > 0) return;
    const point = pointOf(event);
    fingers.set(event.pointerId, point);
    endSingle();
    listener.touchStart(point);
    if (fingers.size === 1) {
      start = point;
      longPress = setTimeout(() => {
        endSingle();
        listener.longPress(point);
      }, LONG_PRESS);
    } else if (fingers.size === 2) {
      startDistance = distance();
      listener.pinchStart();
    }
  }

  function move(event: PointerEvent) {
    if (!fingers.has(event.pointerId)) return;
    const point = pointOf(event);
    fingers.set(event.pointerId, point);
    if (startDistance) listener.pinch(distance() / startDistance);
    else if (!isStill(point)) clearTimeout(longPress);
  }

  function up(event: PointerEvent) {
    if (!fingers.delete(event.pointerId)) return;
    const point = pointOf(event);
    listener.touchEnd(point);
    endPinch();
    if (!start) return;
    const [across, along] = [point.x - start.x, point.y - start.y];
    if (isStill(point)) listener.tap(point);
    else if (Math.abs(across) >= SWIPE_DISTANCE && Math.abs(across) > 2 * Math.abs(along))
      listener.swipe(across < 0 ? 'left' : 'right');
    endSingle();
  }

  function cancel(event: PointerEvent) {
    if (!fingers.delete(event.pointerId)) return;
    listener.touchEnd(pointOf(event));
    endPinch();
    endSingle();
  }

  const { signal } = stopping;
  element.addEventListener('pointerdown', down, { signal });
  window.addEventListener('pointermove', move, { signal });
  window.addEventListener('pointerup', up, { signal });
  window.addEventListener('pointercancel', cancel, { signal });
  const swipe = listener.swipe.bind(listener);
  const getIsLine = () => getComputedStyle(element).overflowX === 'auto';
  // Not passive, so that the handler can prevent the browser from scrolling.
  element.addEventListener('wheel', createWheelSwipeHandler(element, swipe, getIsLine), { signal, passive: false });
  for (const event of ['keydown', 'keyup'] as const)
    element.addEventListener(event, followKeys(element, swipe), { signal });
  element.addEventListener('contextmenu', (event) => event.preventDefault(), { signal });
  return () => {
    stopping.abort();
    endPinch();
    endSingle();
  };
}
