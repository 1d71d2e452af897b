import { type ComponentProps, type Ref, type RefObject, useRef } from 'react';
import { StyleSheet, type TextInput, View } from 'react-native';
import { useTimeout } from '@/core';
import { AppText, colors, InputWithIcon } from '@/ui';

interface Props extends Omit<ComponentProps<typeof InputWithIcon>, 'error'> {
  label: string;
  /** Error message below the field. */
  error?: string;
}

export function SignUpField({ label, error, ...rest }: Props) {
  return (
    <View style={styles.field}>
      <AppText oldFont="f14w500" oldColor="text900" rawText={label} />
      <InputWithIcon
        aria-label={label}
        autoCorrect={false}
        blurOnSubmit={false}
        backgroundInputColor={colors.gray}
        error={error}
        {...rest}
      />
      {!!error && <AppText role="alert" oldColor="redError" rawText={error} style={styles.error} />}
    </View>
  );
}

/**
 * Returns a ref for the field that gets the focus when the screen's opening animation is over, unless the user has
 * already tapped the other field.
 */
export function useDelayedFocus(otherInputRef?: RefObject<TextInput | null>): Ref<TextInput> {
  const inputRef = useRef<TextInput>(null);
  useTimeout(() => {
    if (!otherInputRef?.current?.isFocused()) inputRef.current?.focus();
  }, 500);
  return inputRef;
}

const styles = StyleSheet.create({
  field: { gap: 8, marginBottom: 20 },
  error: { fontSize: 14 },
});
