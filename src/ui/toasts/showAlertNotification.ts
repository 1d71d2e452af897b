export interface Toast {
  title?: string;
  text?: string;
  /** Adds a button that calls this function. The toast then stays until it's replaced, or tapped outside the button. */
  action?: () => void;
  /** Label of the button. The default is "OK". */
  actionTitle?: string;
  /** Duration in ms, or 0 for no limit. */
  expiresIn?: number;
  position?: 'top' | 'bottom';
}

type ToastHandler = (toast: Toast) => void;

let localShowNotification: ToastHandler | undefined;
let pendingToast: Toast | undefined;

/** Shows a toast, whose texts must already be translated. It replaces the previous one. */
export function showAlertNotification(toast: Toast) {
  if (localShowNotification) localShowNotification(toast);
  else pendingToast = toast;
}

/** Sets the function that shows toasts, and passes it the toast that is waiting, if any. Returns a cleanup function. */
export function setToastHandler(handler: ToastHandler) {
  localShowNotification = handler;
  if (pendingToast) handler(pendingToast);
  pendingToast = undefined;
  return () => {
    if (localShowNotification === handler) localShowNotification = undefined;
  };
}
