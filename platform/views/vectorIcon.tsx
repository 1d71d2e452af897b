import type { SVGProps } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';

interface Props {
  viewBox: string;
  paths: SVGProps<SVGPathElement>[];
  style?: StyleProp<ViewStyle>;
}

/** A few paths as they are. The library for vector graphics prepares each shape for animation, which a bar full of icons pays for. */
export const VectorIcon = ({ viewBox, paths, style }: Props) => (
  <View style={style}>
    <svg aria-hidden viewBox={viewBox} width="100%" height="100%">
      {paths.map((path) => (
        <path key={path.d} {...path} />
      ))}
    </svg>
  </View>
);
