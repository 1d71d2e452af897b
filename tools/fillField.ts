import { fireEvent } from '@testing-library/react';
import userEvent from '@testing-library/user-event';

/**
 * Fills in a field like a user: taps it, deletes its text and presses a key for each letter. Sets a time in one step,
 * because phones have a picker for it.
 */
export async function fillField(field: HTMLElement, text: string) {
  const { type, value } = field as HTMLInputElement;
  if (type === 'time') return void fireEvent.change(field, { target: { value: text } });
  // Don't pause between the keys. With fake timers, the pause would never end.
  const user = userEvent.setup({ delay: null });
  await user.click(field);
  if (value) await user.keyboard('{Control>}a{/Control}{Delete}');
  if (text) await user.keyboard(text.replace(/[{[]/g, '$&$&'));
}
