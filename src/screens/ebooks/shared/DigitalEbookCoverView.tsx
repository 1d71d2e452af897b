/*
 * Draws the cover of a songbook, or a plain block of the same style without a `uri`, so the layout
 * doesn't change.
 */
import { Image, type ImageStyle, type StyleProp, StyleSheet, View } from 'react-native';
import { brandColors } from '@/ui';

interface Props {
  uri?: string;
  style: StyleProp<ImageStyle>;
}

export const DigitalEbookCoverView = ({ uri, style }: Props) =>
  uri ? <Image aria-hidden source={{ uri }} style={[styles.cover, style]} /> : <View style={[styles.cover, style]} />;

const styles = StyleSheet.create({ cover: { borderRadius: 2, backgroundColor: brandColors.backgroundInactive } });
