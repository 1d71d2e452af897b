import { type ReactNode, useRef } from 'react';

/** How far a press may stray and still be one. */
const slop = 10;

/**
 * Content that its sheet is dragged by. A mouse stays with the element it went down on, as a finger does, so that the
 * sheet hears of it wherever it goes. The click that ends a drag which began on a button goes nowhere.
 */
export function SheetDragHandle({ children }: { children?: ReactNode }) {
  const press = useRef({ y: 0, isDrag: false });
  return (
    <div
      style={{ display: 'contents' }}
      onPointerDownCapture={({ pageY, pointerId, target, isTrusted }) => {
        press.current = { y: pageY, isDrag: false };
        if (isTrusted) (target as Element).setPointerCapture(pointerId);
      }}
      onPointerMoveCapture={({ pageY }) => void (press.current.isDrag ||= Math.abs(pageY - press.current.y) > slop)}
      onClickCapture={(event) => {
        // A key's click has no count.
        if (event.detail > 0 && press.current.isDrag) event.stopPropagation();
      }}
    >
      {children}
    </div>
  );
}
