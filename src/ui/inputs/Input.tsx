/*
 * Renders a text field that draws its own focus border, either as a plain `TextInput` or as the
 * variant for bottom sheets. Both get the same props object: the caller's props come first, then
 * the fixed ones, which the caller therefore can't change.
 */
import { useState, type ComponentProps, type Ref } from 'react';
import { StyleSheet, TextInput, type TextInputProps } from 'react-native';
import { BottomSheetTextInput } from '@gorhom/bottom-sheet';
import { colors } from '../tokens/colors';

export interface InputProps extends TextInputProps {
  /** Whether the input is in a `BottomSheetComponent`, which then makes room for the keyboard. */
  isBottomSheetInput?: boolean;
  inputRef?: Ref<TextInput>;
}

export function Input({ isBottomSheetInput, inputRef, onFocus, onBlur, style, ...rest }: InputProps) {
  const [isFocused, setIsFocused] = useState(false);
  // `style` is last in its list, so a border color from the caller beats the focus color.
  // `InputWithIcon` relies on this to hide the inner border.
  const inputProps: TextInputProps = {
    ...rest,
    placeholderTextColor: rest.placeholderTextColor ?? colors.textPlaceholder,
    autoCapitalize: 'none',
    underlineColorAndroid: 'transparent',
    disableFullscreenUI: true,
    style: [styles.input, isFocused && styles.focused, style],
    // `onFocus` was taken out of `rest`, so the caller's handler has to be called here.
    onFocus: (event) => {
      setIsFocused(true);
      onFocus?.(event);
    },
    onBlur: (event) => {
      setIsFocused(false);
      onBlur?.(event);
    },
  };
  if (!isBottomSheetInput) return <TextInput {...inputProps} ref={inputRef} />;
  return <BottomSheetTextInput {...inputProps} ref={inputRef as ComponentProps<typeof BottomSheetTextInput>['ref']} />;
}

const styles = StyleSheet.create({
  input: {
    flex: 1,
    paddingLeft: 12,
    paddingVertical: 8,
    borderWidth: 1,
    borderRadius: 2,
    borderColor: colors.transparent,
    // No outline, because the border shows the focus.
    outlineStyle: 'solid',
    outlineWidth: 0,
    fontSize: 16,
    lineHeight: 20,
  },
  focused: { borderColor: colors.focusedField },
});
