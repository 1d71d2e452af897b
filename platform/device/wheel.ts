/** Minimum distance in px that a finger or wheel has to move to turn a page. */
export const SWIPE_DISTANCE = 50;
/** Pause in ms that separates two swipes. A trackpad keeps sending events for a while after the fingers are lifted. */
const PAUSE = 150;
/** Distance in px after which a vertical movement counts as scrolling. Movements often start diagonally. */
const SCROLL_DISTANCE = 10;

/** Returns whether the browser can scroll an element down or, if `isDown` is false, up. */
export const canScroll = ({ scrollTop, scrollHeight, clientHeight }: HTMLElement, isDown: boolean) =>
  (isDown ? scrollHeight - clientHeight - scrollTop : scrollTop) > 1;

/**
 * Returns a wheel handler that turns the page. The movement must go sideways, or start where the page can't scroll any
 * further. After a page turn, the rest of the movement is ignored. Otherwise, the last events of a trackpad would
 * scroll the new page. If `isEndlessLine` returns true, the score is a single endless line, which the wheel scrolls
 * sideways.
 */
export function createWheelSwipeHandler(
  element: HTMLElement,
  onSwipe: (direction: 'left' | 'right') => void,
  isEndlessLine = () => false,
) {
  const noMovement = { time: -Infinity, x: 0, y: 0, state: 'undecided' as 'undecided' | 'scrolls' | 'turned' };
  let movement = noMovement;
  return (event: WheelEvent) => {
    const { deltaX, deltaY, deltaMode, ctrlKey, timeStamp } = event;
    if (ctrlKey) return; // the browser zooms the page
    const pxPerUnit = deltaMode === WheelEvent.DOM_DELTA_PIXEL ? 1 : SWIPE_DISTANCE;
    if (isEndlessLine()) {
      if (Math.abs(deltaY) > Math.abs(deltaX)) element.scrollLeft += deltaY * pxPerUnit;
      return;
    }

    if (timeStamp - movement.time > PAUSE) movement = { ...noMovement };
    movement.time = timeStamp;
    movement.x += deltaX * pxPerUnit;
    movement.y += deltaY * pxPerUnit;
    const isVertical = Math.abs(movement.y) > Math.abs(movement.x);
    const distance = isVertical ? movement.y : movement.x;
    if (movement.state === 'undecided' && isVertical && canScroll(element, distance > 0)) {
      if (Math.abs(distance) >= SCROLL_DISTANCE) movement.state = 'scrolls';
      // Scroll by code until the direction is clear. Once the browser has started to scroll, it can't be stopped.
      else element.scrollTop += deltaY * pxPerUnit;
    }
    if (movement.state === 'scrolls') return;
    event.preventDefault();
    if (movement.state === 'turned' || Math.abs(distance) < SWIPE_DISTANCE) return;
    movement.state = 'turned';
    onSwipe(distance > 0 ? 'left' : 'right');
  };
}
