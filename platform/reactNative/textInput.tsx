import type { ComponentProps } from 'react';
import { TextInput as WebTextInput } from 'react-native-web';
import { isolatedPressProps } from './isolatedPress';
import { isComposing, isTextField } from './textFields';

const { State } = WebTextInput as unknown as {
  State: Record<'currentlyFocusedField' | 'currentlyFocusedInput', () => unknown>;
};
/** Libraries for sheets ask by the newer name. */
State.currentlyFocusedInput = () => State.currentlyFocusedField();

/**
 * Forms often lie in a pressable that puts the keyboard away: a press on a field must not reach it. Keys that choose among
 * the letters to write are none of the app's.
 */
function PhoneTextInput({ onKeyPress, ...props }: ComponentProps<typeof WebTextInput>) {
  const press: typeof onKeyPress = (event) => {
    if (!isComposing(event.nativeEvent as unknown as KeyboardEvent)) onKeyPress?.(event);
  };
  return <WebTextInput {...isolatedPressProps} {...props} onKeyPress={press} />;
}

export const TextInput = Object.assign(PhoneTextInput, { State });

// On a phone one goes on typing after a press on the button behind a field, the one that empties it for instance. A
// browser gives the focus to the button, and what is typed then is lost.
globalThis.document?.addEventListener('mousedown', (event) => {
  const button = event.target instanceof Element && event.target.closest('button');
  const field = document.activeElement;
  if (button && isTextField(field) && button.previousElementSibling?.contains(field)) event.preventDefault();
});
