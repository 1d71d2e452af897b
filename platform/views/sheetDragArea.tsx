import { type ReactNode, useRef } from 'react';
import { dragThreshold } from '../dragThreshold';

/**
 * Content by which the user can drag a sheet. Captures the mouse, so that the drag continues outside the content. If a
 * drag starts on a button, releasing the mouse doesn't press the button.
 */
export function SheetDragArea({ children }: { children?: ReactNode }) {
  const press = useRef({ y: 0, isDrag: false });
  return (
    <div
      style={{ display: 'contents' }}
      onPointerDownCapture={({ pageY, pointerId, target, isTrusted }) => {
        press.current = { y: pageY, isDrag: false };
        if (isTrusted) (target as Element).setPointerCapture(pointerId);
      }}
      onPointerMoveCapture={({ pageY }) =>
        void (press.current.isDrag ||= Math.abs(pageY - press.current.y) > dragThreshold)
      }
      onClickCapture={(event) => {
        // Clicks by keyboard have a `detail` of 0 and are never part of a drag.
        if (event.detail > 0 && press.current.isDrag) event.stopPropagation();
      }}
    >
      {children}
    </div>
  );
}
