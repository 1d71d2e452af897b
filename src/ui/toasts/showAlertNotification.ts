export interface Toast {
  title?: string;
  text?: string;
  /** Gives the toast a button. Such a toast stays until it is tapped or replaced. */
  action?: () => void;
  /** "OK" without it. */
  actionTitle?: string;
  /** Milliseconds; 0 = no end. */
  expiresIn?: number;
  position?: 'top' | 'bottom';
}

type ShowToast = (toast: Toast) => void;

let localShowNotification: ShowToast | undefined;
let waiting: Toast | undefined;

/** Texts are ready to show. One toast at a time: the last call wins. */
export function showAlertNotification(toast: Toast) {
  if (localShowNotification) localShowNotification(toast);
  else waiting = toast;
}

/** The host takes over, with the last toast that came before it. */
export function setNotificationHost(show: ShowToast) {
  localShowNotification = show;
  if (waiting) show(waiting);
  waiting = undefined;
  return () => {
    if (localShowNotification === show) localShowNotification = undefined;
  };
}
