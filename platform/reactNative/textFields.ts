const notTyped = ['button', 'checkbox', 'color', 'file', 'image', 'radio', 'range', 'reset', 'submit'];

/** Whether one types into this element. */
export function isTextField(element: unknown): element is HTMLInputElement | HTMLTextAreaElement {
  if (!element) return false;
  if (element instanceof HTMLInputElement) return !notTyped.includes(element.type);
  return element instanceof HTMLTextAreaElement;
}
