const nonTextTypes = ['button', 'checkbox', 'color', 'file', 'image', 'radio', 'range', 'reset', 'submit'];

export function isTextField(element: unknown): element is HTMLInputElement | HTMLTextAreaElement {
  if (!element) return false;
  if (element instanceof HTMLInputElement) return !nonTextTypes.includes(element.type);
  return element instanceof HTMLTextAreaElement;
}

/** Whether an input method handles the key, as when typing Japanese. Safari only marks such keys with the code 229. */
export const isComposing = (event: KeyboardEvent) => event.isComposing || event.keyCode === 229;
