import { type CSSProperties, type ReactNode, useLayoutEffect, useRef } from 'react';
import { createPortal } from 'react-dom';

/** Of the browser's own look for such a layer nothing is left. */
const layerStyle: CSSProperties = {
  position: 'fixed',
  inset: 0,
  // As high as react-native-web's modals, for browsers that know no such layer.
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

/** Lies over all that is open when it appears, dialogs too. Presses beside its content go to what lies below. */
export function FullWindowOverlay({ children }: { children: ReactNode }) {
  const layer = useRef<HTMLDivElement>(null);
  // A simulated page has no such layer.
  useLayoutEffect(() => layer.current?.showPopover?.(), []);
  return createPortal(
    <div ref={layer} popover="manual" style={layerStyle}>
      {children}
    </div>,
    // An open modal makes the page below it inert.
    document.body,
  );
}
