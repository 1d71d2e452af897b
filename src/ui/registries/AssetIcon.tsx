import { memo } from 'react';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { VectorIcon } from '@platform';
import { vectorIcons } from './vectorIcons';

export type AssetIconName = keyof typeof vectorIcons;

/** An SVG path of an icon, which is 24 units wide and high. */
interface IconPath {
  d: string;
  fill?: string;
  stroke?: string;
}

interface Props {
  type: AssetIconName;
  width?: number;
  height?: number;
  /** Color of the whole icon. */
  tint?: string;
  /** Color of the outlines. Overrides `tint`. */
  stroke?: string;
  style?: StyleProp<ViewStyle>;
}

/** A vector icon. By default, it has its own colors. */
export const AssetIcon = memo(function AssetIcon({ type, width, height, tint, stroke, style }: Props) {
  const paths: readonly IconPath[] = vectorIcons[type];
  const drawn = paths.map(({ d, fill, stroke: outline }) => ({
    d,
    fill: fill ? (tint ?? fill) : 'none',
    stroke: outline && (stroke ?? tint ?? outline),
    fillRule: 'evenodd' as const,
    strokeWidth: 1.75,
    strokeLinecap: 'round' as const,
    strokeLinejoin: 'round' as const,
  }));
  const size = [styles.size, width !== undefined && { width }, height !== undefined && { height }];
  return <VectorIcon viewBox="0 0 24 24" paths={drawn} style={[size, style]} />;
});

const styles = StyleSheet.create({ size: { width: 24, height: 24 } });
