import { Clipboard } from '@/core';
import { showAlertNotification } from './showAlertNotification';

/** Puts a text on the clipboard and says so. */
export function copyText(text: string, title: string) {
  Clipboard.setString(text);
  showAlertNotification({ title });
}
