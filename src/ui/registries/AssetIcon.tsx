import { memo } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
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
export const AssetIcon = memo(function AssetIcon({ type, width = 24, height = 24, tint, stroke, style }: Props) {
  const paths: readonly IconPath[] = vectorIcons[type];
  const styledPaths = paths.map(({ d, fill, stroke: outline }) => ({
    d,
    fill: fill ? (tint ?? fill) : 'none',
    stroke: outline && (stroke ?? tint ?? outline),
    fillRule: 'evenodd' as const,
    strokeWidth: 1.75,
    strokeLinecap: 'round' as const,
    strokeLinejoin: 'round' as const,
  }));
  return <VectorIcon viewBox="0 0 24 24" paths={styledPaths} style={[{ width, height }, style]} />;
});
