import { Image, StyleSheet } from 'react-native';
import { images } from '../registries/images';

/** Arrow at the end of a row that opens something. */
export const IconForwardElement = ({ tintColor }: { tintColor?: string }) => (
  <Image source={images.iosForwardIcon} resizeMode="contain" tintColor={tintColor} style={styles.arrow} />
);

const styles = StyleSheet.create({ arrow: { width: 17, height: 17 } });
