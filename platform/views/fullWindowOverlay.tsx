import { type CSSProperties, type ReactNode, useLayoutEffect, useRef } from 'react';
import { createPortal } from 'react-dom';

/** Replaces the browser's default style of popovers. */
const layerStyle: CSSProperties = {
  position: 'fixed',
  inset: 0,
  // The same as for react-native-web's modals. Only matters in browsers without popovers.
  zIndex: 9999,
  display: 'flex',
  width: 'auto',
  height: 'auto',
  margin: 0,
  padding: 0,
  border: 0,
  overflow: 'visible',
  background: 'none',
  pointerEvents: 'none',
};

/** Shows its content above everything that is already open, even dialogs. Presses outside of the content go through. */
export function FullWindowOverlay({ children }: { children: ReactNode }) {
  const layerRef = useRef<HTMLDivElement>(null);
  // Component tests and older browsers have no popovers.
  useLayoutEffect(() => layerRef.current?.showPopover?.(), []);
  return createPortal(
    <div ref={layerRef} popover="manual" style={layerStyle}>
      {children}
    </div>,
    // Not within the app, which an open modal makes inert.
    document.body,
  );
}

// Otherwise, an open modal would take the focus from the buttons of a toast, and VoiceOver's cursor with it.
globalThis.window?.addEventListener(
  'focus',
  (event) => {
    if (event.target instanceof Element && event.target.closest('[popover]')) event.stopPropagation();
  },
  { capture: true },
);
