import { expect, test, vi } from 'vitest';
import { createWheelHandler } from './wheel';

vi.stubGlobal('WheelEvent', { DOM_DELTA_PIXEL: 0 });

/** Moves a page that can be scrolled by 200 px: so many px across and down in each step. Tells what became of it. */
function move(scrollTop: number, steps: string) {
  const turns: string[] = [];
  const page = { scrollTop, scrollHeight: 1000, clientHeight: 800 };
  const follow = createWheelHandler(page as HTMLElement, (direction) => turns.push(direction));
  let isScrolling = false;
  steps.split(' ').forEach((step, index) => {
    const [deltaX = 0, deltaY = 0] = step.split(',').map(Number);
    const preventDefault = vi.fn();
    follow({
      deltaX,
      deltaY,
      deltaMode: 0,
      timeStamp: 16 * index,
      preventDefault,
    } as Partial<WheelEvent> as WheelEvent);
    // What a browser has begun to scroll, nobody can keep from it any more.
    isScrolling ||= !preventDefault.mock.calls.length;
    if (isScrolling) page.scrollTop = Math.max(0, Math.min(200, page.scrollTop + deltaY));
  });
  return [page.scrollTop, ...turns];
}

test.each([
  ['scrolls to the end, and no further', 0, '0,100 0,100 0,100', [200]],
  ['turns a page at its end, once', 200, '0,100 0,100', [200, 'left']],
  ['scrolls though it began aslant', 0, '2,1 3,4 4,20 2,60 0,60', [140]],
  ['turns though it began aslant', 0, '1,2 5,1 30,3 30,2 9,0', [2, 'left']],
  ['scrolls up from the end though it began downwards', 200, '0,15 0,-5 0,-40 0,-60', [100]],
])('a movement %s', (_, scrollTop, steps, outcome) => expect(move(scrollTop, steps)).toEqual(outcome));
