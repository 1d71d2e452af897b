import { type ComponentProps, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { translate } from '@/locale';
import { colors, images, InputWithIcon } from '@/ui';

interface Props extends ComponentProps<typeof InputWithIcon> {
  password: string;
  setPassword: (text: string) => void;
}

/** Hides the password until the user wants to see it. */
export function PasswordInput({ password, setPassword, ...rest }: Props) {
  const [isShown, setIsShown] = useState(false);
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
        secureTextEntry={!isShown}
        source={isShown ? images.visibilityOn : images.visibilityOff}
        iconLabel={isShown ? 'Hide password' : 'Show password'}
        onIconPress={() => setIsShown(!isShown)}
        backgroundInputColor={colors.gray}
        returnKeyType="done"
        {...rest}
      />
    </View>
  );
}

const styles = StyleSheet.create({ row: { width: '100%', paddingVertical: 4 } });
