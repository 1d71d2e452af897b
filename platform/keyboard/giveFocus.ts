let isByHand = false;

/** A browser only knows that a hand has pressed where it may give the focus itself. Our lists don't let it. */
export function watchHands() {
  window.addEventListener('pointerdown', () => (isByHand = true), true);
  window.addEventListener('keydown', () => (isByHand = false), true);
}

/** Leaves the page where it is. The frame that shows a keyboard's place is for whoever has pressed a key last. */
export const giveFocus = (control: HTMLElement) =>
  control.focus({ preventScroll: true, focusVisible: isByHand ? false : undefined });
