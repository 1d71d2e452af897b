/** Shows in the score where the last take had mistakes. */

import type { ScoreView } from '../drawing/scoreView';
import type { Mark, Mistake } from './grade';

interface PositionedMark extends Mark {
  quarter: number;
}

/** Whether a mistake is shown in the lighter color. Only wrong and missing notes have the darker one. */
const IS_LIGHT: Record<Mistake, boolean> = {
  PITCH_WRONG: false,
  NOTE_MISSED: false,
  REST_MISSED: true,
  ONSET_LATE: true,
  ONSET_EARLY: true,
  OFFSET_EARLY: true,
  OFFSET_LATE: true,
};
/** Space around a marked note, and the usual width of a mark, in px. */
const MARK_LAYOUT = { top: 6, left: 4, width: 18 };

export class MistakeMarks {
  private marks: PositionedMark[] = [];
  private elements: HTMLElement[] = [];

  constructor(private readonly view: ScoreView) {}

  show(marks: PositionedMark[]) {
    this.marks = marks;
    this.draw();
  }

  /** Draws the marks at the current positions of the notes. Call this after the view has changed. */
  draw() {
    this.elements.forEach((element) => element.remove());
    const anchors = this.marks.length ? this.view.getAnchors() : [];
    this.elements = anchors.flatMap(({ quarter, x, top, bottom }, i) => {
      const mark = this.marks.find((other) => Math.abs(other.quarter - quarter) < 0.02);
      if (!mark) return [];
      const element = Object.assign(document.createElement('div'), { className: 'score-mistake' });
      element.classList.toggle('score-mistake-light', mark.mistakes[0] !== undefined && IS_LIGHT[mark.mistakes[0]]);
      // Make the marks of quick notes narrower, because overlapping marks would look darker.
      const nextAnchor = anchors[i + 1];
      const width =
        nextAnchor?.top === top && nextAnchor.x > x ? Math.min(MARK_LAYOUT.width, nextAnchor.x - x) : MARK_LAYOUT.width;
      Object.assign(element.style, {
        left: `${x - MARK_LAYOUT.left}px`,
        width: `${width}px`,
        top: `${top - MARK_LAYOUT.top}px`,
        height: `${bottom - top + 2 * MARK_LAYOUT.top}px`,
      });
      return [element];
    });
    this.view.overlay.prepend(...this.elements);
  }
}
