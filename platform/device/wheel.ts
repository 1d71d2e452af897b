/** px that a finger or a wheel has to go for a page. */
export const SWIPE = 50;
/** Milliseconds. A trackpad goes on sending while its movement runs out: all up to such a pause is one swipe. */
const PAUSE = 150;

/** Whether the browser can scroll an element down, or up. */
export const canScroll = ({ scrollTop, scrollHeight, clientHeight }: HTMLElement, isDown: boolean) =>
  (isDown ? scrollHeight - clientHeight - scrollTop : scrollTop) > 1;

/**
 * Turns a page that has been scrolled to its end. An endless line is scrolled by any wheel. A movement either scrolls or
 * turns: what a trackpad sends after the turn would scroll the new page.
 */
export function followWheel(
  element: HTMLElement,
  swipe: (direction: 'left' | 'right') => void,
  getIsLine = () => false,
) {
  let last = { time: -Infinity, way: 0, scrolls: false, hasSwiped: false };
  return (event: WheelEvent) => {
    const { deltaX, deltaY, deltaMode, ctrlKey, timeStamp } = event;
    if (ctrlKey) return; // zooms the page
    const isAlong = Math.abs(deltaY) > Math.abs(deltaX);
    const step = (isAlong ? deltaY : deltaX) * (deltaMode === WheelEvent.DOM_DELTA_PIXEL ? 1 : SWIPE);
    const isLine = getIsLine();
    if (isLine && isAlong) element.scrollLeft += step;

    if (timeStamp - last.time > PAUSE)
      last = { time: 0, way: 0, scrolls: isLine || (isAlong && canScroll(element, step > 0)), hasSwiped: false };
    last.time = timeStamp;
    last.way += step;
    if (last.scrolls) return;
    event.preventDefault();
    if (last.hasSwiped || Math.abs(last.way) < SWIPE) return;
    last.hasSwiped = true;
    swipe(last.way > 0 ? 'left' : 'right');
  };
}
