import type { ImageStyle, TextStyle, ViewStyle } from 'react-native';

/** Functions that return a style unchanged, but check that it fits a view, a text or an image. */
export const style = {
  view: <T extends ViewStyle>(record: T): T => record,
  text: <T extends TextStyle>(record: T): T => record,
  image: <T extends ImageStyle>(record: T): T => record,
};
