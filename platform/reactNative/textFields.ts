const notTyped = ['button', 'checkbox', 'color', 'file', 'image', 'radio', 'range', 'reset', 'submit'];

/** Whether one types into this element. */
export function isTextField(element: unknown): element is HTMLInputElement | HTMLTextAreaElement {
  if (!element) return false;
  if (element instanceof HTMLInputElement) return !notTyped.includes(element.type);
  return element instanceof HTMLTextAreaElement;
}

/** Whether a key belongs to what makes letters of several keys, as for Japanese. Safari tells only by the code. */
export const isComposing = (event: KeyboardEvent) => event.isComposing || event.keyCode === 229;
