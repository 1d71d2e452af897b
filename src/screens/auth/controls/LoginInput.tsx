/*
 * Wraps InputWithIcon as a user name field, with a clear icon that appears only while there is an
 * error.
 */
import type { ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';
import { translate, type TranslationKey } from '@/locale';
import { colors, images, InputWithIcon } from '@/ui';

/**
 * The placeholder is a translation key here, such as 'screen_new_account.user', whereas EmailInput
 * takes the finished text.
 */
interface Props extends Omit<ComponentProps<typeof InputWithIcon>, 'placeholder'> {
  login: string;
  setLogin: (text: string) => void;
  clearLogin: () => void;
  isError: boolean;
  placeholder: TranslationKey;
}

/** Field for the user name. When signing in, the email address works, too. */
export function LoginInput({ login, setLogin, clearLogin, isError, placeholder, ...rest }: Props) {
  // Used as placeholder and as aria-label, so the field keeps its name for screen readers when
  // typed text hides the placeholder.
  const label = translate(placeholder);
  return (
    <View style={styles.row}>
      <InputWithIcon
        value={login}
        onChangeText={setLogin}
        placeholder={label}
        aria-label={label}
        aria-invalid={isError}
        inputMode="email"
        autoCorrect={false}
        autoComplete="username"
        source={isError ? images.iconClose : undefined}
        iconLabel={translate('filter_screen.clean')}
        onIconPress={clearLogin}
        error={isError}
        backgroundInputColor={colors.gray}
        returnKeyType="next"
        {...rest}
      />
    </View>
  );
}

const styles = StyleSheet.create({ row: { width: '100%', paddingVertical: 4 } });
