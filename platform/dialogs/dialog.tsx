import './dialogs.css';
import { useEffectEvent, useLayoutEffect, useRef, type ReactNode } from 'react';
import { createRoot } from 'react-dom/client';
import { onDialogBackPress } from '../reactNative/backHandler';
import { ScreenReaderCloseButton } from '../reactNative/screenReaderCloseButton';
import { isSecondPress } from '../reactNative/secondPress';

interface DialogProps {
  /** Names the layer for tests: `device-<kind>`. */
  kind: string;
  label?: string;
  /** Id of the element that tells more. */
  describedBy?: string;
  role?: 'dialog' | 'alertdialog';
  /** A box in the middle, a sheet at the bottom edge, or a page over everything. */
  shape?: 'box' | 'sheet' | 'page';
  theme?: string;
  /** Back key, or a tap beside the dialog. Without it neither does anything. */
  onBack?: () => void;
  children: ReactNode;
}

/**
 * A dialog of the phone, above all of the app. The browser's modal layer keeps the focus inside,
 * gives it back afterwards and stacks several dialogs, the newest on top.
 */
export function Dialog({
  kind,
  label,
  describedBy,
  role = 'dialog',
  shape = 'box',
  theme = 'light',
  onBack,
  children,
}: DialogProps) {
  const layer = useRef<HTMLDialogElement>(null);
  const back = useEffectEvent(() => onBack?.());
  const hasOwnWayOut = role === 'alertdialog' || shape === 'page';

  useLayoutEffect(() => {
    const dialog = layer.current;
    if (!dialog) return undefined;
    // Escape is the back key's, which knows whose turn it is.
    dialog.setAttribute('closedby', 'none');
    dialog.showModal();
    // Never a button: a key held down would answer before the user has read.
    (dialog.querySelector('input') ?? dialog).focus();
    dialog.addEventListener('close', onDialogBackPress(back));
    return () => dialog.close();
  }, []);

  return (
    <dialog
      ref={layer}
      role={role}
      tabIndex={-1}
      aria-label={label}
      aria-describedby={describedBy}
      data-testid={`device-${kind}`}
      className={`device-dialog device-${shape}`}
      data-theme={theme}
      // React passes a press on to whatever the dialog was drawn in.
      onClick={(event) => event.stopPropagation()}
      onMouseDown={(event) => event.target === event.currentTarget && !isSecondPress(event) && onBack?.()}
      onCancel={(event) => event.preventDefault()}
    >
      {onBack && !hasOwnWayOut && <ScreenReaderCloseButton onPress={onBack} />}
      <div className="device-content">{children}</div>
    </dialog>
  );
}

/** Opens a `Dialog` from code. It closes with its first answer. Without a screen nobody answers. */
export function openDialog<Answer>(draw: (answer: (value: Answer) => void) => ReactNode): Promise<Answer> {
  if (!globalThis.document) return new Promise(() => {});
  const place = document.body.appendChild(document.createElement('div'));
  const root = createRoot(place);

  async function close() {
    const dialog = place.querySelector('dialog');
    dialog?.close();
    // While it fades away, neither a screen reader nor a test meets it any more.
    place.ariaHidden = 'true';
    place.querySelectorAll('[data-testid]').forEach((element) => element.removeAttribute('data-testid'));
    await Promise.allSettled((dialog?.getAnimations() ?? []).map((animation) => animation.finished));
    root.unmount();
    place.remove();
  }

  return new Promise((resolve) => {
    root.render(
      draw((value) => {
        resolve(value);
        void close();
      }),
    );
  });
}
