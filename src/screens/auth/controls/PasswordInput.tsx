/*
 * Wraps `InputWithIcon` for password entry. The caller owns the text through `password` and
 * `setPassword`, while the component itself keeps only whether the text is readable.
 */
import { type ComponentProps, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { translate } from '@/locale';
import { colors, images, InputWithIcon } from '@/ui';

/**
 * The remaining props are spread after the defaults, so a caller can replace any of them, for
 * example `returnKeyType` or `autoComplete`.
 */
interface Props extends ComponentProps<typeof InputWithIcon> {
  password: string;
  setPassword: (text: string) => void;
}

/** Password field with a button to show or hide the password. */
export function PasswordInput({ password, setPassword, ...rest }: Props) {
  // Starts hidden on each mount. The icon pictures the current state, while its label names what a
  // press will do.
  const [isShownPassword, setIsShownPassword] = useState(false);
  const label = translate('screen_login.pass_placeholder');
  return (
    <View style={styles.row}>
      <InputWithIcon
        value={password}
        onChangeText={setPassword}
        placeholder={label}
        aria-label={label}
        autoComplete="current-password"
        autoCorrect={false}
        secureTextEntry={!isShownPassword}
        source={isShownPassword ? images.visibilityOn : images.visibilityOff}
        iconLabel={translate(isShownPassword ? 'screen_login.hide_password' : 'screen_login.show_password')}
        onIconPress={() => setIsShownPassword(!isShownPassword)}
        backgroundInputColor={colors.gray}
        returnKeyType="done"
        // Keep the focus after Enter, so that the user can correct a wrong password.
        blurOnSubmit={false}
        {...rest}
      />
    </View>
  );
}

const styles = StyleSheet.create({ row: { width: '100%', paddingVertical: 4 } });
