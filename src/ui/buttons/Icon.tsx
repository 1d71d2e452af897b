/*
 * Draws an image at 16 by 16, unless `style`, which is merged last, sets another size.
 */
import { memo } from 'react';
import { Image, type ImageSourcePropType, type ImageStyle, type StyleProp, StyleSheet } from 'react-native';

interface Props {
  source: ImageSourcePropType;
  style?: StyleProp<ImageStyle>;
}

export const Icon = memo(function Icon({ source, style }: Props) {
  return <Image source={source} style={[styles.icon, style]} />;
});

const styles = StyleSheet.create({ icon: { width: 16, height: 16 } });
