/*
 * Gathers colors, sizes and a few style helpers in one object for older code. Many colors are
 * aliases of entries in `colors`, so they follow changes there, while the others are written out
 * here. The object is built once on import, which fixes its values, but its functions compute
 * their results on each call.
 */
import { Dimensions, type TextStyle, type ViewStyle } from 'react-native';
import { colors } from './colors';

/**
 * Asks for the window size on each call, so the result is right after a rotation or resize too.
 */
export const getFullScreenWidth = () => Dimensions.get('window').width;

/**
 * `elevation` draws the shadow on Android, and `boxShadow` imitates it with a line whose opacity
 * grows by 0.1 per step: 2 gives 0.2, and from 10 on it's fully black. Offset and blur stay the
 * same.
 */
export const shadowElevation = (elevation: number): ViewStyle => ({
  elevation,
  boxShadow: `0 1px 0 rgba(0, 0, 0, ${elevation / 10})`,
});

const centerAlign: ViewStyle = { alignItems: 'center', justifyContent: 'center' };
const defaultTextStyles: TextStyle = { fontSize: 16, lineHeight: 20 };

/**
 * Shared by `COLOR_GREY` and `COLOR_GREY_200`. It differs from `colors.gray200`, despite the
 * similar name.
 */
const lightGray = '#DBE3E9';

/** Colors and sizes of older code. New code uses `brandColors` and `layout`. */
export const styleConstants = {
  COLOR_ACTIVE: colors.active,
  COLOR_DISABLE: '#C2D0DC',
  COLOR_LINK: colors.blue600,
  COLOR_TEXT: colors.text,
  COLOR_WHITE: colors.white,
  COLOR_WHITE_5: '#8FBADE',
  COLOR_WHITE_100: colors.white100,
  COLOR_GRAY: colors.gray,
  COLOR_GREY: lightGray,
  COLOR_BLUE_300: '#A4CAFE',
  COLOR_BLUE_600: colors.blue600,
  COLOR_BLACK: colors.gray800,
  COLOR_ABSOLUTELY_BLACK: '#000000',
  COLOR_SILVER_DEEP: colors.grey400,
  COLOR_SILVER_DEEP_0_5: 'rgba(120, 144, 156, 0.5)',
  COLOR_LIGHT_BLUE: colors.lightBlue,
  COLOR_SILVER: colors.lightBlue,
  COLOR_DEEP_BLUE: colors.deepBlue,
  TRANSPARENT: colors.transparent,
  COLOR_MODAL: 'rgba(0, 0, 0, 0.56)',
  COLOR_PRACTICE_MODE: '#2A89DB',
  COLOR_PRACTICE_MODE_0_5: 'rgba(42, 137, 219, 0.5)',
  COLOR_NOTIFICATION: colors.notification,
  COLOR_LABEL_CORAL: '#FC5E59',
  COLOR_LABEL_GREEN: colors.greenLabel,
  COLOR_BORDER_LIGHT: colors.gray200,
  COLOR_DISABLED_BUTTON: colors.grayDisabled,
  TEXT_COLOR_400: colors.text400,
  TEXT_COLOR_900: colors.text900,
  COLOR_GREY_100: colors.gray100,
  COLOR_GREY_200: lightGray,
  COLOR_GREY_300: '#90A4AE',
  COLOR_GREY_400: colors.grey400,
  COLOR_GREY_500: colors.gray500,
  COLOR_GREY_600: colors.gray600,
  COLOR_GREY_700: colors.gray700,
  COLOR_GREY_800: colors.gray800,
  COLOR_GREY_900: colors.gray900,

  FONT_SIZE_REGULAR: 14,
  MARGIN_XS: 4,
  MARGIN_SM: 8,
  MARGIN_XM: 12,
  MARGIN_MD: 16,
  MARGIN_LG: 24,
  MARGIN_XL: 32,
  MAX_WIDTH_TABLET_CONTAINER: 560,
  MAX_TABLET_WIDTH: 848,
  PHONE_WIDTH_PERCENT: '85%',
  FULL_WIDTH_PERCENT: '100%',

  centerAlign,
  defaultTextStyles,

  /** Width of the window when the app starts. For the current one, use `getFullScreenWidth`. */
  FULL_SCREEN_WIDTH: getFullScreenWidth(),
  getFullScreenWidth,
  shadowElevation,
} as const;
