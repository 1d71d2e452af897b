import type { Anchor } from './notePositions';

/** The bar that marks the notes that are playing. */
export class Cursor {
  readonly element = Object.assign(document.createElement('div'), { className: 'score-cursor' });

  /** Turns the cursor on or off, as the user has chosen. */
  setEnabled(isEnabled: boolean) {
    this.element.style.visibility = isEnabled ? '' : 'hidden';
  }

  setNoteSize(noteSize: number) {
    // A notehead is about half as wide as the note size, and the cursor a bit wider.
    this.element.style.width = `${noteSize * 0.8}px`;
    this.element.style.marginLeft = `${noteSize * -0.12}px`;
  }

  moveTo({ x, top, bottom }: Anchor) {
    this.element.hidden = false;
    this.element.style.transform = `translate(${x}px,${top - 8}px)`;
    this.element.style.height = `${bottom - top + 16}px`;
  }

  /** Hides the cursor until it moves again. */
  hide() {
    this.element.hidden = true;
  }
}
