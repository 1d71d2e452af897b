import { memo } from 'react';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { Path, Svg } from 'react-native-svg';
import { vectorIcons } from './vectorIcons';

export type AssetIconName = keyof typeof vectorIcons;

/** One outline or one area of an icon on a ground of 24 by 24. */
interface IconPath {
  d: string;
  fill?: string;
  stroke?: string;
}

interface Props {
  type: AssetIconName;
  width?: number;
  height?: number;
  /** Colours the whole icon. */
  tint?: string;
  /** Colours its outlines. */
  stroke?: string;
  style?: StyleProp<ViewStyle>;
}

/** A vector icon, in its own colours unless it is given others. */
export const AssetIcon = memo(function AssetIcon({ type, width, height, tint, stroke, style }: Props) {
  const paths: readonly IconPath[] = vectorIcons[type];
  return (
    <Svg viewBox="0 0 24 24" style={[styles.size, width !== undefined && { width }, height !== undefined && { height }, style]}>
      {paths.map((path) => (
        <Path
          key={path.d}
          d={path.d}
          fill={path.fill ? (tint ?? path.fill) : 'none'}
          fillRule="evenodd"
          stroke={path.stroke && (stroke ?? tint ?? path.stroke)}
          strokeWidth={1.75}
          strokeLinecap="round"
          strokeLinejoin="round"
        />
      ))}
    </Svg>
  );
});

const styles = StyleSheet.create({ size: { width: 24, height: 24 } });
