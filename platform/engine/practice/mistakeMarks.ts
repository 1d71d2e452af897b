/** Marks on the notes that went wrong in the last take. */

import type { ScoreView } from '../drawing/scoreView';
import type { Mark } from './grade';

interface DrawnMark extends Mark {
  quarter: number;
}

/** What is wrong with these is when they sounded, not what. */
const LIGHT = ['REST_MISSED', 'ONSET_LATE', 'ONSET_EARLY', 'OFFSET_EARLY', 'OFFSET_LATE'];
/** px. */
const AROUND = { top: 6, left: 4, width: 18 };

export class MistakeMarks {
  private marks: DrawnMark[] = [];
  private pieces: HTMLElement[] = [];

  constructor(private readonly view: ScoreView) {}

  show(marks: DrawnMark[]) {
    this.marks = marks;
    this.draw();
  }

  /** To be called when other notes are drawn or stand elsewhere. */
  draw() {
    this.pieces.forEach((piece) => piece.remove());
    const places = this.marks.length ? this.view.anchors() : [];
    this.pieces = places.flatMap(({ quarter, x, top, bottom }, i) => {
      const mark = this.marks.find((other) => Math.abs(other.quarter - quarter) < 0.02);
      if (!mark) return [];
      const piece = Object.assign(document.createElement('div'), { className: 'score-mistake' });
      piece.classList.toggle('score-mistake-light', LIGHT.includes(mark.mistakes[0] ?? ''));
      // Quick notes stand closer than that, and marks upon each other would be darker.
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
