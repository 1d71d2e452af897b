import { Clipboard } from '@/core';
import { showAlertNotification } from './showAlertNotification';

/** Copies a text to the clipboard and shows a toast with this title. */
export function copyText(text: string, title: string) {
  Clipboard.setString(text);
  showAlertNotification({ title });
}
