import { dragThreshold } from '../dragThreshold';

/** The same for fingers. It's lower, so that the drag starts before the browser scrolls, which would end the drag. */
const fingerDragThreshold = 4;
/** Speed in px/ms above which a release closes the sheet, even after a short drag. */
const flingSpeed = 0.4;

interface SheetDragListener {
  /** Called with the distance in px for each movement. Should move the sheet without a React render, which is slow. */
  onMove: (distance: number) => void;
  onRelease: (isClosing: boolean) => void;
}

/** Returns whether the movement is for an element in the sheet: a scrolled list, a slider or a text field. */
function isForContent(target: EventTarget | null, sheet: HTMLElement, isMouse: boolean) {
  for (
    let element = target as HTMLElement | null;
    element && element !== sheet.parentElement;
    element = element.parentElement
  ) {
    if (element.scrollTop > 0 || getComputedStyle(element).touchAction === 'none') return true;
    if (element.matches('.device-slider')) return true;
    if (isMouse && element.matches('input, textarea, select, [contenteditable]')) return true;
  }
  return false;
}

/** Lets the user drag a sheet down with a finger or the mouse. Returns a cleanup function. */
export function enableSheetDrag(sheet: HTMLElement, { onMove, onRelease }: SheetDragListener) {
  let startEvent: PointerEvent | undefined;
  let lastMove = { y: 0, time: 0, speed: 0 };
  let isDragging = false;

  function handlePress(event: PointerEvent) {
    if (!event.isPrimary || event.button !== 0) return;
    startEvent = isForContent(event.target, sheet, event.pointerType === 'mouse') ? undefined : event;
    lastMove = { y: event.clientY, time: event.timeStamp, speed: 0 };
  }

  function handleMove(event: PointerEvent) {
    if (!startEvent || event.pointerId !== startEvent.pointerId) return;
    const distanceY = event.clientY - startEvent.clientY;
    const distanceX = Math.abs(event.clientX - startEvent.clientX);
    if (!isDragging) {
      const threshold = event.pointerType === 'mouse' ? dragThreshold : fingerDragThreshold;
      if (Math.max(Math.abs(distanceY), distanceX) < threshold) return;
      if (distanceY <= distanceX) return void (startEvent = undefined);
      isDragging = true;
      sheet.setPointerCapture(event.pointerId);
    }
    const elapsedTime = Math.max(event.timeStamp - lastMove.time, 1);
    lastMove = { y: event.clientY, time: event.timeStamp, speed: (event.clientY - lastMove.y) / elapsedTime };
    onMove(Math.max(0, distanceY));
  }

  function handleRelease(event: PointerEvent) {
    if (!startEvent || event.pointerId !== startEvent.pointerId) return;
    const distance = event.clientY - startEvent.clientY;
    startEvent = undefined;
    if (!isDragging) return;
    isDragging = false;
    const hasStopped = event.timeStamp - lastMove.time > 100;
    const isFling = !hasStopped && lastMove.speed > flingSpeed;
    onRelease(event.type === 'pointerup' && (isFling || distance > sheet.offsetHeight / 3));
  }

  // Keeps the browser from scrolling during a drag, because that would end the drag.
  const preventScroll = (event: TouchEvent) => isDragging && event.cancelable && event.preventDefault();

  const controller = new AbortController();
  const { signal } = controller;
  sheet.addEventListener('pointerdown', handlePress, { signal });
  sheet.addEventListener('pointermove', handleMove, { signal });
  sheet.addEventListener('pointerup', handleRelease, { signal });
  sheet.addEventListener('pointercancel', handleRelease, { signal });
  sheet.addEventListener('touchmove', preventScroll, { signal, passive: false });
  return () => controller.abort();
}
