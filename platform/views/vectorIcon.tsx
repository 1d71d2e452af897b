import type { SVGProps } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';

interface Props {
  viewBox: string;
  paths: SVGProps<SVGPathElement>[];
  style?: StyleProp<ViewStyle>;
}

/** An icon made of SVG paths. It renders faster than with the SVG library, which prepares each shape for animation. */
export const VectorIcon = ({ viewBox, paths, style }: Props) => (
  <View style={style}>
    <svg aria-hidden viewBox={viewBox} width="100%" height="100%">
      {paths.map((path) => (
        <path key={path.d} {...path} />
      ))}
    </svg>
  </View>
);
