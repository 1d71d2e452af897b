import type { ComponentProps } from 'react';
import { TextInput as WebTextInput } from 'react-native-web';
import { ownPress } from './ownPress';

const { State } = WebTextInput as unknown as {
  State: Record<'currentlyFocusedField' | 'currentlyFocusedInput', () => unknown>;
};
/** Libraries for sheets ask by the newer name. */
State.currentlyFocusedInput = () => State.currentlyFocusedField();

/** Forms often lie in a pressable that puts the keyboard away: a press on a field must not reach it. */
export const TextInput = Object.assign(
  (props: ComponentProps<typeof WebTextInput>) => <WebTextInput {...ownPress} {...props} />,
  { State },
);
