import './dialogs.css';
import { useEffectEvent, useLayoutEffect, useRef, type ReactNode } from 'react';
import { createRoot } from 'react-dom/client';
import { onDialogBackPress } from '../reactNative/backHandler';
import { ScreenReaderCloseButton } from '../reactNative/screenReaderCloseButton';
import { isSecondPress } from '../reactNative/secondPress';

/** Maximum time in ms between the clicks of a double tap. */
const doubleTapTime = 400;

const lastPress = { time: -Infinity, place: { left: '0', top: '0' } };
globalThis.document?.addEventListener(
  'pointerdown',
  ({ timeStamp, clientX, clientY }) =>
    Object.assign(lastPress, { time: timeStamp, place: { left: `${clientX}px`, top: `${clientY}px` } }),
  { capture: true },
);

/** Ignores taps for a moment, everywhere or around one place. */
function ignoreTaps(parent: Element, place?: { left: string; top: string }) {
  const cover = parent.appendChild(document.createElement('div'));
  cover.className = place ? 'device-place-cover' : 'device-cover';
  Object.assign(cover.style, place);
  setTimeout(() => cover.remove(), doubleTapTime);
}

interface DialogProps {
  /** Sets the test id, `device-<kind>`. */
  kind: string;
  label?: string;
  /** Id of the element that describes the dialog. */
  describedBy?: string;
  role?: 'dialog' | 'alertdialog';
  /** A box in the middle, a sheet at the bottom edge, or a page over everything. */
  shape?: 'box' | 'sheet' | 'page';
  theme?: string;
  /** Called for the back button and for a tap outside. Without it, neither has an effect. */
  onBack?: () => void;
  children: ReactNode;
}

/**
 * A system dialog above the whole app. It's a modal `<dialog>`, so the browser keeps the focus inside, restores it
 * afterwards and shows the newest dialog on top.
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
  const dialogRef = useRef<HTMLDialogElement>(null);
  const handleBack = useEffectEvent(() => onBack?.());
  const hasCloseButton = role === 'alertdialog' || shape === 'page';

  useLayoutEffect(() => {
    const dialog = dialogRef.current;
    if (!dialog) return undefined;
    // Escape must not close the dialog directly: it acts as the back button, which only closes the top dialog.
    dialog.setAttribute('closedby', 'none');
    dialog.showModal();
    // A double tap must not press the button that has just appeared there. If no tap has opened the dialog, the user may
    // be about to tap something behind it.
    ignoreTaps(dialog, performance.now() - lastPress.time < 1000 ? lastPress.place : undefined);
    // Don't focus a button: a key that is held down would press it before the user has read the text.
    (dialog.querySelector('input') ?? dialog).focus();
    dialog.addEventListener('close', onDialogBackPress(handleBack));
    return () => dialog.close();
  }, []);

  return (
    <dialog
      ref={dialogRef}
      role={role}
      tabIndex={-1}
      aria-label={label}
      aria-describedby={describedBy}
      data-testid={`device-${kind}`}
      className={`device-dialog device-${shape}`}
      data-theme={theme}
      // Keeps clicks from bubbling to the component that renders the dialog.
      onClick={(event) => event.stopPropagation()}
      onMouseDown={(event) =>
        event.button === 0 && event.target === event.currentTarget && !isSecondPress(event) && onBack?.()
      }
      onCancel={(event) => event.preventDefault()}
    >
      {onBack && !hasCloseButton && <ScreenReaderCloseButton onPress={onBack} />}
      <div className="device-content">{children}</div>
    </dialog>
  );
}

/** Opens a `Dialog` from code. Resolves to the first answer, which closes it. Never resolves outside a browser. */
export function openDialog<Result>(renderDialog: (close: (value: Result) => void) => ReactNode): Promise<Result> {
  if (!globalThis.document) return new Promise(() => {});
  const container = document.body.appendChild(document.createElement('div'));
  const root = createRoot(container);

  async function removeDialog() {
    const dialog = container.querySelector('dialog');
    dialog?.close();
    ignoreTaps(document.body, lastPress.place);
    // Hide the dialog from screen readers and tests while it fades out.
    container.ariaHidden = 'true';
    container.querySelectorAll('[data-testid]').forEach((element) => element.removeAttribute('data-testid'));
    await Promise.allSettled((dialog?.getAnimations() ?? []).map((animation) => animation.finished));
    root.unmount();
    container.remove();
  }

  return new Promise((resolve) => {
    root.render(
      renderDialog((value) => {
        resolve(value);
        void removeDialog();
      }),
    );
  });
}
