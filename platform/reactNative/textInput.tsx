import type { ComponentProps } from 'react';
import { StyleSheet, TextInput as WebTextInput } from 'react-native-web';
import { isIosBrowser } from '../device/isIosBrowser';
import { isolatedPressProps } from './isolatedPress';
import { isComposing, isTextField } from './textFields';

const { State } = WebTextInput as unknown as {
  State: Record<'currentlyFocusedField' | 'currentlyFocusedInput', () => unknown>;
};
/** Newer name of `currentlyFocusedField`, used by libraries for bottom sheets. */
State.currentlyFocusedInput = () => State.currentlyFocusedField();

const fieldProps = {
  ...isolatedPressProps,
  /**
   * Lets Enter submit the text during a composition, when react-native-web ignores all keys. Android's keyboards compose
   * each word until the next space. If an input method uses Enter itself, as when typing Japanese, its code is 229. That
   * isn't certain on iPhones, which don't need this.
   */
  onKeyDownCapture({ nativeEvent }: { nativeEvent: KeyboardEvent }) {
    if (nativeEvent.keyCode === 13 && !isIosBrowser())
      Object.defineProperty(nativeEvent, 'isComposing', { value: false });
  },
};

/** Smallest size of the text in px. For smaller texts, an iPhone would enlarge the page, and leave it like that. */
const minFontSize = isIosBrowser() ? 16 : 0;

/** Without this, a field would be at least 20 letters wide, and push the button next to it off a small screen. */
const shrinkable = { minWidth: 0 };

/** Returns the size of a field's text. react-native-web never reports a smaller height than the field already has. */
function measureContent(field: HTMLElement) {
  const { height } = field.style;
  field.style.height = '0';
  const size = { width: field.scrollWidth, height: field.scrollHeight };
  field.style.height = height;
  return size;
}

/**
 * Calls back when the focus has left a text field and its suggestions. Screen readers focus a suggestion before they
 * press it. If the app removed the suggestions at once, the press would be lost.
 */
function reportBlur({ relatedTarget }: FocusEvent, callback: () => void) {
  const isSuggestion = relatedTarget instanceof Element && relatedTarget.matches('[role=option]');
  if (!isSuggestion) return callback();
  // Listen on the window: a suggestion fires no event in some browsers if newer suggestions replace it.
  window.addEventListener('focusout', (event) => reportBlur(event, callback), { capture: true, once: true });
}

/**
 * A text field. Presses on it don't reach the elements around it, which often hide the keyboard when pressed. Keys that
 * an input method handles, as when typing Japanese, aren't reported.
 */
function PhoneTextInput({
  onKeyPress,
  onChange,
  onBlur,
  inputMode,
  style,
  ...props
}: ComponentProps<typeof WebTextInput>) {
  const handleKeyPress: typeof onKeyPress = (event) => {
    if (!isComposing(event.nativeEvent as unknown as KeyboardEvent)) onKeyPress?.(event);
  };
  const handleChange: typeof onChange = (event) => {
    onChange?.(event);
    const field = event.target as unknown as HTMLElement;
    props.onContentSizeChange?.({ ...event, nativeEvent: { contentSize: measureContent(field) } });
  };
  // In upper case, it only selects the on-screen keyboard. For "email", react-native-web would also set the input's
  // type, and browsers would call a user name invalid.
  const webInputMode = inputMode?.toUpperCase() as typeof inputMode;
  const { fontSize = 14 } = StyleSheet.flatten(style) ?? {};
  return (
    <WebTextInput
      {...fieldProps}
      {...props}
      inputMode={webInputMode}
      onKeyPress={handleKeyPress}
      onChange={handleChange}
      onBlur={(event) => reportBlur(event.nativeEvent as unknown as FocusEvent, () => onBlur?.(event))}
      style={[shrinkable, style, fontSize < minFontSize && { fontSize: minFontSize }]}
    />
  );
}

export const TextInput = Object.assign(PhoneTextInput, { State });

// Keeps the focus in a text field when the user presses the button next to it, such as a clear button. As on a phone,
// the user can then go on typing.
globalThis.document?.addEventListener('mousedown', (event) => {
  const button = event.target instanceof Element && event.target.closest('button');
  const field = document.activeElement;
  if (button && isTextField(field) && button.previousElementSibling?.contains(field)) event.preventDefault();
});
