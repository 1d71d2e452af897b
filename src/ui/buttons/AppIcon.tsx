/*
 * Draws an icon from the registry by its name, 16 by 16 unless `style` says otherwise. A tint from
 * the props comes after `style` in the list, so it also wins over a tint set there.
 */
import { memo } from 'react';
import { Image, type ImageResizeMode, type ImageStyle, type StyleProp, StyleSheet } from 'react-native';
import { type IconName, icons } from '../registries/icons';
import { brandColors, type BrandColorName } from '../tokens/brandColors';
import { colors, type ColorName } from '../tokens/colors';

interface Props {
  icon: IconName;
  style?: StyleProp<ImageStyle>;
  resizeMode?: ImageResizeMode;
  /** Any color. Overrides `tint`, which overrides `brandTint`. By default, the icon has its own colors. */
  rawTint?: string;
  tint?: ColorName;
  brandTint?: BrandColorName;
}

export const AppIcon = memo(function AppIcon({ icon, style, resizeMode, rawTint, tint, brandTint }: Props) {
  // `tint` and `brandTint` are names that are looked up in their palettes, while `rawTint` is used
  // as it is. A prop that isn't set gives undefined, which lets `??` go on to the next.
  const tintColor = rawTint ?? (tint && colors[tint]) ?? (brandTint && brandColors[brandTint]);
  return (
    <Image source={icons()[icon]} resizeMode={resizeMode} style={[styles.icon, style, tintColor && { tintColor }]} />
  );
});

const styles = StyleSheet.create({ icon: { width: 16, height: 16 } });
