/*
 * Puts an `Input` and an optional icon button in a box whose border shows an error, the focus or
 * the resting state. The border of the inner field stays transparent, so that just the box has a
 * visible one. `Input` keeps its focus state to itself, so this component tracks the focus again
 * through the same two events.
 */
import { useState } from 'react';
import { Image, StyleSheet, View, type ImageSourcePropType } from 'react-native';
import { CommonTouchable } from '../buttons/CommonTouchable';
import { colors } from '../tokens/colors';
import { Input, type InputProps } from './Input';

/**
 * Without `style`, because the inner field gets a fixed style that would replace it.
 */
interface Props extends Omit<InputProps, 'style'> {
  /** If set, the border has the error color, even when focused. */
  error?: boolean | string | null;
  borderColor?: string;
  borderFocused?: string;
  backgroundInputColor?: string;
  source?: ImageSourcePropType;
  onIconPress?: () => void;
  /** Accessible name of the icon. */
  iconLabel?: string;
}

export function InputWithIcon(props: Props) {
  const {
    error,
    borderColor,
    borderFocused = colors.blue600,
    backgroundInputColor,
    source,
    onIconPress,
    iconLabel,
    ...inputProps
  } = props;
  const [isFocused, setIsFocused] = useState(false);
  // Without an error, a `borderColor` of grey gives grey at rest and `borderFocused` while
  // focused. If `borderColor` isn't set, the border is transparent at rest.
  const validBorderColor = isFocused ? borderFocused : (borderColor ?? colors.transparent);
  return (
    <View
      style={[
        styles.box,
        { borderColor: error ? colors.error : validBorderColor, backgroundColor: backgroundInputColor },
      ]}
    >
      <Input
        {...inputProps}
        style={styles.input}
        onFocus={(event) => {
          setIsFocused(true);
          // `inputProps` also holds the caller's handler, but the prop after the spread overrides
          // it, so it has to be passed on by hand.
          inputProps.onFocus?.(event);
        }}
        onBlur={(event) => {
          setIsFocused(false);
          inputProps.onBlur?.(event);
        }}
      />
      {!!source && (
        <CommonTouchable aria-label={iconLabel} onPress={onIconPress} style={styles.iconButton}>
          <Image source={source} resizeMode="contain" style={styles.icon} />
        </CommonTouchable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  box: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-around',
    width: '100%',
    borderWidth: 1,
    borderRadius: 4,
  },
  input: { borderColor: colors.transparent },
  iconButton: { marginRight: 12 },
  icon: { width: 24, height: 24 },
});
