/*
 * Draws a picture as a button, with `label` as its name for screen readers because the picture has
 * no text.
 */
import { Image, StyleSheet } from 'react-native';
import { CommonTouchable, images } from '@/ui';

interface Props {
  icon: 'copy' | 'shareIos';
  label: string;
  onPress: () => void;
  /**
   * Side of the square picture, to which the touchable adds a padding of 8 all round.
   */
  size?: number;
}

export const IconTouchable = ({ icon, label, onPress, size = 24 }: Props) => (
  <CommonTouchable accessibilityLabel={label} hitSlop={10} onPress={onPress} style={styles.touchable}>
    <Image source={images[icon]} resizeMode="contain" style={{ width: size, height: size }} />
  </CommonTouchable>
);

const styles = StyleSheet.create({ touchable: { padding: 8 } });
