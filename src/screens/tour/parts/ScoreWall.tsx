import { memo, useState } from 'react';
import { Animated, Image, StyleSheet, View } from 'react-native';
import { platform, useWindowDimensions } from '@/core';
import { brandColors, images } from '@/ui';
import { useTimingAnimation } from './motion';

/** Scale of the picture, which is a seamless tile. It is repeated to fill windows of any size. */
const scale = platform.isTablet ? 1.15 : 0.76;
const tile = { width: 600 * scale, height: 900 * scale };
/** Distance in px that the wall extends beyond each edge of the window, because it is tilted and moves. */
const overhang = { x: 150, y: 450 };

/** Returns the number of tiles that cover a length. It is odd, so that there is always a tile in the center. */
const countTiles = (length: number, tileLength: number) => 2 * Math.ceil((length / tileLength - 1) / 2) + 1;

const variants = {
  classic: { source: images.tourFirstStep, backgroundColor: brandColors.additionalDefaultSubdued },
  rebranded: { source: images.tourInstallFirstStep, backgroundColor: brandColors.accentBrand },
};

interface Props {
  isRebrandingExp: boolean;
  translateY: Animated.Value;
}

/** Background picture: a tilted wall of scores and instruments. */
export const ScoreWall = memo(function ScoreWall({ isRebrandingExp, translateY }: Props) {
  const { source, backgroundColor } = isRebrandingExp ? variants.rebranded : variants.classic;
  const { width, height } = useWindowDimensions();
  const [isLoaded, setIsLoaded] = useState(false);
  const opacity = useTimingAnimation({ from: 0, to: isLoaded ? 1 : 0, duration: 400 });
  const columnCount = countTiles(width + 2 * overhang.x, tile.width);
  const rowCount = countTiles(height + 2 * overhang.y, tile.height);

  return (
    <View style={[styles.frame, { backgroundColor }]}>
      <Animated.View
        style={[
          styles.wall,
          { width: columnCount * tile.width, opacity, transform: [{ rotate: '-8deg' }, { translateY }] },
        ]}
      >
        <Image source={source} onLoad={() => setIsLoaded(true)} style={tile} />
        {isLoaded &&
          Array.from({ length: columnCount * rowCount - 1 }, (_, index) => (
            <Image key={index} source={source} style={tile} />
          ))}
      </Animated.View>
    </View>
  );
});

const styles = StyleSheet.create({
  frame: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
  wall: { flexDirection: 'row', flexWrap: 'wrap' },
});
