import { createRecordedInterface } from '../deviceHooks';

/** Copies a text through a hidden field, in case `navigator.clipboard` is missing or fails. */
function copyFromField(text: string) {
  const field = document.createElement('textarea');
  field.value = text;
  field.style.cssText = 'position: fixed; opacity: 0';
  // Add the field next to the focused element, because elements outside an open dialog can't be focused.
  const focusedElement = document.activeElement as HTMLElement | null;
  (focusedElement?.parentElement ?? document.body).append(field);
  field.select();
  document.execCommand('copy');
  field.remove();
  focusedElement?.focus();
}

export const Clipboard = createRecordedInterface('Clipboard', {
  setString(text: string) {
    if (!globalThis.document) return;
    const writePromise = navigator.clipboard?.writeText(text) ?? Promise.reject(new Error('No clipboard'));
    writePromise.catch(() => copyFromField(text));
  },
});
