import { Clipboard } from '@/core';
import { showAlertNotification } from './showAlertNotification';

/** Copies `text` to the clipboard, and shows `title` in a toast. */
export function copyText(text: string, title: string) {
  Clipboard.setString(text);
  showAlertNotification({ title });
}
