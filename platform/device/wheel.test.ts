import { expect, test, vi } from 'vitest';
import { createWheelSwipeHandler } from './wheel';

vi.stubGlobal('WheelEvent', { DOM_DELTA_PIXEL: 0 });

/**
 * Sends wheel events to a page that can scroll by 200 px. Each step is "x,y" in px. Returns the final scroll position,
 * followed by the page turns.
 */
function simulateWheel(scrollTop: number, steps: string) {
  const turns: string[] = [];
  const page = { scrollTop, scrollHeight: 1000, clientHeight: 800 };
  const handleWheel = createWheelSwipeHandler(page as HTMLElement, (direction) => turns.push(direction));
  let isScrolling = false;
  steps.split(' ').forEach((step, index) => {
    const [deltaX = 0, deltaY = 0] = step.split(',').map(Number);
    const preventDefault = vi.fn();
    handleWheel({
      deltaX,
      deltaY,
      deltaMode: 0,
      timeStamp: 16 * index,
      preventDefault,
    } as Partial<WheelEvent> as WheelEvent);
    // Once a browser has started to scroll, `preventDefault` has no effect.
    isScrolling ||= !preventDefault.mock.calls.length;
    if (isScrolling) page.scrollTop = Math.max(0, Math.min(200, page.scrollTop + deltaY));
  });
  return [page.scrollTop, ...turns];
}

test.each([
  ['scrolls to the end without turning the page', 0, '0,100 0,100 0,100', [200]],
  ['turns the page once if it starts at the end of the page', 200, '0,100 0,100', [200, 'left']],
  ['downwards scrolls even if it starts diagonally', 0, '2,1 3,4 4,20 2,60 0,60', [140]],
  ['to the side turns the page even if it starts diagonally', 0, '1,2 5,1 30,3 30,2 9,0', [2, 'left']],
  ['scrolls up even if it starts slightly downwards', 200, '0,15 0,-5 0,-40 0,-60', [100]],
])('a wheel movement %s', (_, scrollTop, steps, expected) => expect(simulateWheel(scrollTop, steps)).toEqual(expected));
