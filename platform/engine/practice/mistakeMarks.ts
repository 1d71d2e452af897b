/** Shows in the score where the last take had mistakes. */

import type { ScoreView } from '../drawing/scoreView';
import type { Mark, Mistake } from './grade';

interface DrawnMark extends Mark {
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
const AROUND = { top: 6, left: 4, width: 18 };

export class MistakeMarks {
  private marks: DrawnMark[] = [];
  private pieces: HTMLElement[] = [];

  constructor(private readonly view: ScoreView) {}

  show(marks: DrawnMark[]) {
    this.marks = marks;
    this.draw();
  }

  /** Draws the marks at the current positions of the notes. Call this after the view has changed. */
  draw() {
    this.pieces.forEach((piece) => piece.remove());
    const places = this.marks.length ? this.view.anchors() : [];
    this.pieces = places.flatMap(({ quarter, x, top, bottom }, i) => {
      const mark = this.marks.find((other) => Math.abs(other.quarter - quarter) < 0.02);
      if (!mark) return [];
      const piece = Object.assign(document.createElement('div'), { className: 'score-mistake' });
      piece.classList.toggle('score-mistake-light', mark.mistakes[0] !== undefined && IS_LIGHT[mark.mistakes[0]]);
      // Make the marks of quick notes narrower, because overlapping marks would look darker.
      const next = places[i + 1];
      const width = next?.top === top && next.x > x ? Math.min(AROUND.width, next.x - x) : AROUND.width;
      Object.assign(piece.style, {
        left: `${x - AROUND.left}px`,
        width: `${width}px`,
        top: `${top - AROUND.top}px`,
        height: `${bottom - top + 2 * AROUND.top}px`,
      });
      return [piece];
    });
    this.view.overlay.prepend(...this.pieces);
  }
}
