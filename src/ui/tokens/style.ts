import type { ImageStyle, TextStyle, ViewStyle } from 'react-native';

/** Says at the declaration which kind of element a style is for. */
export const style = {
  view: <T extends ViewStyle>(record: T): T => record,
  text: <T extends TextStyle>(record: T): T => record,
  image: <T extends ImageStyle>(record: T): T => record,
};
