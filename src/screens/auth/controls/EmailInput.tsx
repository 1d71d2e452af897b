/*
 * Wraps InputWithIcon as an email field with its own keyboard, autofill and clear icon. Other
 * props from the caller are spread after these defaults and so override them.
 */
import type { ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';
import { translate } from '@/locale';
import { brandColors, colors, images, InputWithIcon } from '@/ui';

/**
 * Leaves out the inherited error prop, so that it can be declared again as a required boolean.
 */
interface Props extends Omit<ComponentProps<typeof InputWithIcon>, 'error'> {
  email: string;
  setEmail: (text: string) => void;
  clearEmail: () => void;
  error: boolean;
  isBrandStyle?: boolean;
}

/**
 * The tour's sign-in form spreads these colors into its fields too, so a change here also affects
 * that form.
 */
export const brandInputColors = {
  backgroundInputColor: colors.white,
  borderColor: brandColors.contentTertiary,
  borderFocused: brandColors.additionalDefault,
};

export function EmailInput({ email, setEmail, clearEmail, error, isBrandStyle = false, ...rest }: Props) {
  // The placeholder stays in rest, where it could be an explicit undefined, so it is set again
  // after the spread. The clear icon needs both an error and some text, because an empty field has
  // nothing to clear.
  const { placeholder = translate('screen_new_account.email') } = rest;
  return (
    <View style={styles.row}>
      <InputWithIcon
        value={email}
        onChangeText={setEmail}
        aria-label={placeholder}
        keyboardType="email-address"
        autoComplete="email"
        source={error && email ? images.iconCloseSecond : undefined}
        iconLabel={translate('filter_screen.clean')}
        onIconPress={clearEmail}
        error={error}
        returnKeyType="next"
        blurOnSubmit={false}
        {...(isBrandStyle ? brandInputColors : { backgroundInputColor: colors.gray })}
        {...rest}
        placeholder={placeholder}
      />
    </View>
  );
}

const styles = StyleSheet.create({ row: { width: '100%', paddingVertical: 4 } });
