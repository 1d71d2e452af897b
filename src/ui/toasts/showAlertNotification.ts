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

type ShowToast = (toast: Toast) => void;

let localShowNotification: ShowToast | undefined;
let waiting: Toast | undefined;

/** Shows a toast, whose texts must already be translated. It replaces the previous one. */
export function showAlertNotification(toast: Toast) {
  if (localShowNotification) localShowNotification(toast);
  else waiting = toast;
}

/** Sets the function that shows toasts, and passes it the toast that is waiting, if any. Returns a cleanup function. */
export function setToastHandler(show: ShowToast) {
  localShowNotification = show;
  if (waiting) show(waiting);
  waiting = undefined;
  return () => {
    if (localShowNotification === show) localShowNotification = undefined;
  };
}
