import { TextInput } from 'react-native-web';

const state = (
  TextInput as unknown as { State: Record<'currentlyFocusedField' | 'currentlyFocusedInput', () => unknown> }
).State;
/** Libraries for sheets ask by the newer name. */
state.currentlyFocusedInput = () => state.currentlyFocusedField();

export { TextInput };
