import { recordedInterface } from '../deviceHooks';

/** Without the clipboard's own interface (an insecure address, an old browser) a hidden field and its copy command do. */
function copyFromField(text: string) {
  const field = document.createElement('textarea');
  field.value = text;
  field.style.cssText = 'position: fixed; opacity: 0';
  // Beside the focused element, since a dialog lets nothing outside itself have the focus.
  const focused = document.activeElement as HTMLElement | null;
  (focused?.parentElement ?? document.body).append(field);
  field.select();
  document.execCommand('copy');
  field.remove();
  focused?.focus();
}

export const Clipboard = recordedInterface('Clipboard', {
  setString(text: string) {
    if (!globalThis.document) return;
    const copied = navigator.clipboard?.writeText(text) ?? Promise.reject(new Error('No clipboard'));
    copied.catch(() => copyFromField(text));
  },
});
