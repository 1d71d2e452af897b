/** Movement in px before a press counts as a drag. */
const slop = 4;
/** Speed in px/ms above which a release closes the sheet, even after a short drag. */
const throwSpeed = 0.4;

interface SheetDrag {
  /** Called with the distance in px for each movement. Should move the sheet without a React render, which is slow. */
  onMove: (distance: number) => void;
  onRelease: (isClosing: boolean) => void;
}

/** Returns whether the movement is for an element in the sheet: a scrolled list, a slider or a text field. */
function isTaken(target: EventTarget | null, sheet: HTMLElement, byMouse: boolean) {
  for (
    let element = target as HTMLElement | null;
    element && element !== sheet.parentElement;
    element = element.parentElement
  ) {
    if (element.scrollTop > 0 || getComputedStyle(element).touchAction === 'none') return true;
    if (byMouse && element.matches('input, textarea, select, [role=slider], [contenteditable]')) return true;
  }
  return false;
}

/** Lets the user drag a sheet down with a finger or the mouse. Returns a cleanup function. */
export function enableSheetDrag(sheet: HTMLElement, { onMove, onRelease }: SheetDrag) {
  let start: PointerEvent | undefined;
  let last = { y: 0, time: 0, speed: 0 };
  let isDragging = false;

  function press(event: PointerEvent) {
    if (!event.isPrimary || event.button !== 0) return;
    start = isTaken(event.target, sheet, event.pointerType === 'mouse') ? undefined : event;
    last = { y: event.clientY, time: event.timeStamp, speed: 0 };
  }

  function move(event: PointerEvent) {
    if (!start || event.pointerId !== start.pointerId) return;
    const down = event.clientY - start.clientY;
    const aside = Math.abs(event.clientX - start.clientX);
    if (!isDragging) {
      if (Math.max(Math.abs(down), aside) < slop) return;
      if (down <= aside) return void (start = undefined);
      isDragging = true;
      sheet.setPointerCapture(event.pointerId);
    }
    const time = Math.max(event.timeStamp - last.time, 1);
    last = { y: event.clientY, time: event.timeStamp, speed: (event.clientY - last.y) / time };
    onMove(Math.max(0, down));
  }

  function release(event: PointerEvent) {
    if (!start || event.pointerId !== start.pointerId) return;
    const distance = event.clientY - start.clientY;
    start = undefined;
    if (!isDragging) return;
    isDragging = false;
    const rested = event.timeStamp - last.time > 100;
    const isThrown = !rested && last.speed > throwSpeed;
    onRelease(event.type === 'pointerup' && (isThrown || distance > sheet.offsetHeight / 3));
  }

  // Keeps the browser from scrolling during a drag, because that would end the drag.
  const keepFinger = (event: TouchEvent) => isDragging && event.cancelable && event.preventDefault();

  const listeners = new AbortController();
  const { signal } = listeners;
  sheet.addEventListener('pointerdown', press, { signal });
  sheet.addEventListener('pointermove', move, { signal });
  sheet.addEventListener('pointerup', release, { signal });
  sheet.addEventListener('pointercancel', release, { signal });
  sheet.addEventListener('touchmove', keepFinger, { signal, passive: false });
  return () => listeners.abort();
}
