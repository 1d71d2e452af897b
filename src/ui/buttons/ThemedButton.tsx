/*
 * Renders a full-width touchable around a centered body that holds an optional icon and either
 * text or a spinner. The scheme supplies the colors, and the sign-in schemes also switch the
 * layout. Loading changes only the content and `aria-busy`: presses still reach `onPress` unless
 * `disabled` is set. The text is also the accessible name, so it remains while the spinner is
 * shown.
 */
import { memo } from 'react';
import {
  ActivityIndicator,
  Image,
  type ImageSourcePropType,
  type StyleProp,
  StyleSheet,
  Text,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import { deviceConstants, platform } from '@/core';
import { layout } from '../layout/layout';
import { getResponsiveSizeExtended } from '../layout/responsiveSize';
import { colors } from '../tokens/colors';
import { styleConstants } from '../tokens/styleConstants';
import { TouchableElement } from './TouchableElement';

interface Scheme {
  fill: string;
  text: string;
  border?: string;
}

const { COLOR_WHITE, COLOR_LINK } = styleConstants;

/**
 * The sign-in schemes must all refer to this very object. The component recognizes them by
 * identity, so a copy with equal colors would get the normal layout.
 */
const signInScheme: Scheme = { fill: COLOR_WHITE, text: styleConstants.COLOR_GREY_900, border: 'black' };

const schemes = {
  active: { fill: styleConstants.COLOR_ACTIVE, text: COLOR_WHITE },
  disable: { fill: colors.contentTertiary, text: COLOR_WHITE },
  fb: signInScheme,
  apple: signInScheme,
  google: signInScheme,
  email: signInScheme,
  common: { fill: COLOR_WHITE, text: styleConstants.COLOR_BLACK, border: COLOR_WHITE },
  commonLink: { fill: COLOR_WHITE, text: COLOR_LINK, border: COLOR_WHITE },
  commonWithBorder: { fill: COLOR_WHITE, text: COLOR_LINK, border: styleConstants.COLOR_BORDER_LIGHT },
  practiceMode: { fill: COLOR_WHITE, text: styleConstants.COLOR_PRACTICE_MODE, border: COLOR_WHITE },
  flatWhite: { fill: 'transparent', text: COLOR_WHITE, border: 'transparent' },
} satisfies Record<string, Scheme>;

interface Props {
  text?: string;
  /** Colors of the button. With "disable", it only looks disabled. To block presses, set `disabled`. */
  scheme?: keyof typeof schemes;
  onPress?: () => void;
  disabled?: boolean;
  isLoading?: boolean;
  iconSource?: ImageSourcePropType;
  capitalize?: boolean;
  /** Whether the button is only as wide as its content. */
  compact?: boolean;
  padding20?: boolean;
  style?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
  numberOfLines?: number;
  testID?: string;
  height?: number;
}

/** The button of older screens. New ones use `PrimaryButton`. */
export const ThemedButton = memo(function ThemedButton({
  text,
  scheme = 'active',
  onPress,
  disabled,
  isLoading = false,
  iconSource,
  capitalize,
  compact = false,
  padding20,
  style,
  textStyle,
  numberOfLines,
  testID,
  height,
}: Props) {
  // Typed as `Scheme` so that `border` can be read even if the chosen scheme has none.
  const selectedScheme: Scheme = schemes[scheme];
  const isSignInButton = selectedScheme === signInScheme;
  // Later entries win. The caller's `style` can replace the scheme's background, except with
  // "disable", whose fill is applied again after it. `height` comes last and so beats both `style`
  // and the 48 of sign-in buttons, while a height of 0 is ignored. `compact` narrows this body,
  // not the touchable around it.
  const bodyStyle = [
    styles.body,
    compact && styles.compact,
    isSignInButton && styles.signInBody,
    !!iconSource && !isSignInButton && styles.bodyWithIcon,
    { backgroundColor: selectedScheme.fill, borderColor: selectedScheme.border },
    style,
    scheme === 'disable' && { backgroundColor: selectedScheme.fill },
    !!height && { height },
  ];
  return (
    <TouchableElement
      testID={testID}
      accessibilityLabel={text}
      aria-busy={isLoading}
      disabled={disabled}
      onPress={onPress}
      style={[styles.touchable, padding20 && styles.padding20]}
    >
      <View style={bodyStyle}>
        {iconSource && <Image source={iconSource} style={isSignInButton ? styles.signInIcon : styles.icon} />}
        {isLoading ? (
          <ActivityIndicator size="small" color={selectedScheme.text} />
        ) : (
          <Text
            numberOfLines={numberOfLines}
            style={[
              styles.text,
              isSignInButton && styles.signInText,
              { color: selectedScheme.text },
              capitalize && styles.upperCase,
              textStyle,
            ]}
          >
            {text}
          </Text>
        )}
      </View>
    </TouchableElement>
  );
});

/**
 * The device checks in here run once, when the module loads. A sign-in icon is positioned
 * absolutely, so the text stays centered in the whole button, and it keeps its own colors. Other
 * icons take part in the row and are tinted in the link color. The sign-in body has a fixed height
 * and therefore drops the responsive vertical padding.
 */
const styles = StyleSheet.create({
  touchable: { width: '100%', alignItems: 'center' },
  padding20: { paddingHorizontal: 20 },
  body: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    width: '100%',
    maxWidth: layout.maxTabletWidth,
    paddingVertical: getResponsiveSizeExtended(12),
    paddingHorizontal: 16,
    borderRadius: layout.buttonRadius,
    borderWidth: 0,
  },
  compact: { width: 'auto' },
  signInBody: { paddingVertical: 0, borderWidth: StyleSheet.hairlineWidth, height: 48 },
  bodyWithIcon: { paddingStart: 14 },
  icon: { width: 24, height: 24, marginEnd: 16, tintColor: COLOR_LINK },
  signInIcon: { width: 24, height: 24, position: 'absolute', start: 12 },
  text: {
    fontWeight: '500',
    textAlign: 'center',
    fontSize: platform.isTablet ? 16 : 14,
    lineHeight: getResponsiveSizeExtended(20),
  },
  signInText: {
    fontSize: deviceConstants.isSmallScreenIos() ? 17 : 19,
    lineHeight: 24,
    fontWeight: platform.select({ android: 'normal', ios: '300' }),
    top: 1,
  },
  upperCase: { textTransform: 'uppercase' },
});
