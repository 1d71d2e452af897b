import { fireEvent } from '@testing-library/react';
import userEvent from '@testing-library/user-event';

/**
 * Fills in a field as a hand does: a press, and a key for each letter, in place of what stood there. A time is picked,
 * as a phone has a picker of its own for it.
 */
export async function fillField(field: HTMLElement, text: string) {
  const { type, value } = field as HTMLInputElement;
  if (type === 'time') return void fireEvent.change(field, { target: { value: text } });
  // Without a pause between the keys, which would never end where a test holds the clock.
  const user = userEvent.setup({ delay: null });
  await user.click(field);
  if (value) await user.keyboard('{Control>}a{/Control}{Delete}');
  if (text) await user.keyboard(text.replace(/[{[]/g, '$&$&'));
}
