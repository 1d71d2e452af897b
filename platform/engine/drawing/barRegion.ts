/** Highlights a range of bars, with a handle to drag at each end. */

import type { DrawnBar } from './notePositions';
import type { ScoreView } from './scoreView';

/** Indexes of the first and last bar. A repeated bar counts once. */
export interface Region {
  first: number;
  /**
   * Inclusive, so a single bar has the same `first` and `last`.
   */
  last: number;
}

const createDiv = (className: string) => Object.assign(document.createElement('div'), { className });

/**
 * Keeps the range and draws it into the view's overlay. Dragging a handle changes the range and
 * redraws it at once, but `onChange` only hears of it at the end of the drag.
 */
export class BarRegion {
  /**
   * Undefined while nothing is highlighted.
   */
  private region?: Region;
  private highlights: HTMLElement[] = [];
  /**
   * Created once and then only moved or hidden. Replacing them in `draw` would end the pointer
   * capture during a drag.
   */
  private readonly handles = { first: createDiv('score-handle'), last: createDiv('score-handle') };

  /** `onChange` is called when the user releases a handle. */
  constructor(
    private readonly view: ScoreView,
    private readonly onChange: (region: Region) => void,
  ) {
    this.addDragListeners('first');
    this.addDragListeners('last');
    view.overlay.append(this.handles.first, this.handles.last);
    this.draw();
  }

  get isShown(): boolean {
    return !!this.region;
  }

  /** Shows a range, or hides the current one. */
  show(region?: Region) {
    this.region = region;
    this.draw();
  }

  /** Draws the range again. Call this when other bars are rendered or the bars have moved. */
  draw() {
    // Without a region, the range from 0 to -1 matches no bar, so the code below removes the
    // highlights and hides both handles.
    const { first, last } = this.region ?? { first: 0, last: -1 };
    const bars = this.view.getBars().filter(({ index }) => index >= first && index <= last);
    this.highlights.forEach((highlight) => highlight.remove());
    this.highlights = mergeBarsByLine(bars).map((line) => {
      const highlight = createDiv('score-region');
      setBounds(highlight, line.top, line.bottom, line.left, line.right);
      return highlight;
    });
    // Placed before the handles in the overlay, so that they don't come after them and cover them.
    this.view.overlay.prepend(...this.highlights);
    this.placeHandle(
      'first',
      bars.find(({ index }) => index === first),
    );
    this.placeHandle(
      'last',
      bars.find(({ index }) => index === last),
    );
  }

  private placeHandle(end: keyof Region, bar?: DrawnBar) {
    const handle = this.handles[end];
    // The first or last bar may not be among the view's current bars. Its handle is then hidden,
    // while the rest of the range stays highlighted.
    handle.hidden = !bar;
    if (!bar) return;
    const x = end === 'first' ? bar.left : bar.right;
    // The handle is 44px wide and centered on the edge of the bar: an edge at 200 gives 178 to
    // 222.
    setBounds(handle, bar.top - 10, bar.bottom + 10, x - 22, x + 22);
  }

  private addDragListeners(end: keyof Region) {
    const handle = this.handles[end];
    handle.addEventListener('pointerdown', (event) => {
      // Keeps the press from also reaching listeners on the elements around the handle.
      event.stopPropagation();
      // The handle keeps getting the movements when the pointer leaves it.
      handle.setPointerCapture(event.pointerId);
    });
    handle.addEventListener('pointermove', (event) => {
      // Without capture, the pointer is only hovering.
      if (handle.hasPointerCapture(event.pointerId)) this.drag(end, event);
    });
    // Comes after a release as well as after a canceled drag, so both report the current range.
    handle.addEventListener('lostpointercapture', () => this.region && this.onChange(this.region));
  }

  private drag(end: keyof Region, event: PointerEvent) {
    // Measured for each movement, because the event's position is relative to the window and
    // `getBarAt` gets one relative to the host.
    const { left, top } = this.view.host.getBoundingClientRect();
    const barIndex = this.view.getBarAt(event.clientX - left, event.clientY - top);
    if (barIndex === undefined || !this.region) return;
    const { first, last } = this.region;
    // The handles can't pass each other. In a range from 3 to 6, dragging the first handle to bar
    // 8 gives 6 to 6, and dragging the last one to bar 1 gives 3 to 3.
    const region =
      end === 'first' ? { first: Math.min(barIndex, last), last } : { first, last: Math.max(barIndex, first) };
    // Many movements stay within the same bar and need no redraw.
    if (region.first !== first || region.last !== last) this.show(region);
  }
}

/** Merges the bars of each line into one box. */
function mergeBarsByLine(bars: DrawnBar[]): DrawnBar[] {
  // Bars belong to the same line if their `top` is exactly equal.
  const lineByTop = new Map<number, DrawnBar>();
  for (const bar of bars) {
    const line = lineByTop.get(bar.top);
    lineByTop.set(
      bar.top,
      line ? { ...line, left: Math.min(line.left, bar.left), right: Math.max(line.right, bar.right) } : bar,
    );
  }
  return [...lineByTop.values()];
}

function setBounds(target: HTMLElement, top: number, bottom: number, left: number, right: number) {
  Object.assign(target.style, {
    top: `${top}px`,
    height: `${bottom - top}px`,
    left: `${left}px`,
    width: `${right - left}px`,
  });
}
