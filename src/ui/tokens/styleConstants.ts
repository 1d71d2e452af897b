import { Dimensions, type TextStyle, type ViewStyle } from 'react-native';

export const getFullScreenWidth = () => Dimensions.get('window').width;

export const shadowElevation = (elevation: number): ViewStyle => ({
  elevation,
  boxShadow: `0 1px 0 rgba(0, 0, 0, ${elevation / 10})`,
});

const centerAlign: ViewStyle = { alignItems: 'center', justifyContent: 'center' };
const defaultTextStyles: TextStyle = { fontSize: 16, lineHeight: 20 };

/** The first colours and sizes. New code takes those of `colors` and `layout`. */
export const styleConstants = {
  COLOR_ACTIVE: '#3AC696',
  COLOR_DISABLE: '#C2D0DC',
  COLOR_LINK: '#2E68C0',
  COLOR_TEXT: '#224766',
  COLOR_WHITE: '#FFFFFF',
  COLOR_WHITE_5: '#8FBADE',
  COLOR_WHITE_100: '#F4F5F7',
  COLOR_GRAY: '#EBEFF3',
  COLOR_GREY: '#DBE3E9',
  COLOR_BLUE_300: '#A4CAFE',
  COLOR_BLUE_600: '#2E68C0',
  COLOR_BLACK: '#37474F',
  COLOR_ABSOLUTELY_BLACK: '#000000',
  COLOR_SILVER_DEEP: '#78909C',
  COLOR_SILVER_DEEP_0_5: 'rgba(120, 144, 156, 0.5)',
  COLOR_LIGHT_BLUE: '#ECEFF1',
  COLOR_SILVER: '#ECEFF1',
  COLOR_DEEP_BLUE: '#1D3850',
  TRANSPARENT: 'transparent',
  COLOR_MODAL: 'rgba(0, 0, 0, 0.56)',
  COLOR_PRACTICE_MODE: '#2A89DB',
  COLOR_PRACTICE_MODE_0_5: 'rgba(42, 137, 219, 0.5)',
  COLOR_NOTIFICATION: '#FF6E88',
  COLOR_LABEL_CORAL: '#FC5E59',
  COLOR_LABEL_GREEN: '#11965E',
  COLOR_BORDER_LIGHT: '#D2D6DC',
  COLOR_DISABLED_BUTTON: '#E5E7EB',
  TEXT_COLOR_400: '#94A0B0',
  TEXT_COLOR_900: '#1A202E',
  COLOR_GREY_100: '#CFD8DC',
  COLOR_GREY_200: '#DBE3E9',
  COLOR_GREY_300: '#90A4AE',
  COLOR_GREY_400: '#78909C',
  COLOR_GREY_500: '#607087',
  COLOR_GREY_600: '#546E7A',
  COLOR_GREY_700: '#364152',
  COLOR_GREY_800: '#37474F',
  COLOR_GREY_900: '#263238',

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

  /** The width at load; `getFullScreenWidth` follows the window. */
  FULL_SCREEN_WIDTH: getFullScreenWidth(),
  getFullScreenWidth,
  shadowElevation,
} as const;
