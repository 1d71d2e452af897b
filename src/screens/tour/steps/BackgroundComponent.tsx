/*
 * Fills the area behind a step with either a tinted ScoreWall or a picture, depending on the
 * experiment flag. Both variants are driven by the same translateY animation, whose range is
 * worked out from the container width.
 */
import { Animated, Easing, Image, StyleSheet, View } from 'react-native';
import { platform, useIsLandscape, useWindowDimensions } from '@/core';
import { brandColors, FadeAnimationComponent, images, layout } from '@/ui';
import { useMotionSafeAnimation } from '../parts/motion';
import { ScoreWall } from '../parts/ScoreWall';

const easing = Easing.out(Easing.quad);

/** Background of the last two steps: a picture that slowly moves down. */
export function BackgroundComponent({ isRebrandingExp }: { isRebrandingExp: boolean }) {
  const { width } = useWindowDimensions();
  const isLandscape = useIsLandscape();
  const distance = 0.3 * (platform.isTablet ? layout.maxWidthTabletContainer : width);
  // On a phone 400 wide, distance is 120 and the shift runs from -60 to 60. The picture extends 60
  // above and 120 below the area, so at -60 it still reaches 60 past the bottom, and at 60 its top
  // edge just meets the top. On a tablet the shift runs from -distance to 0, which these margins
  // also cover.
  const startY = platform.isTablet ? -distance : -distance / 2;
  const translateY = useMotionSafeAnimation({ from: startY, to: startY + distance, duration: 5000, easing });

  return (
    <FadeAnimationComponent withExiting={false} style={StyleSheet.absoluteFill}>
      {isRebrandingExp ? (
        <>
          <ScoreWall isRebrandingExp translateY={translateY} />
          <View style={styles.shade} />
        </>
      ) : (
        <Animated.View
          style={[
            styles.picture,
            isLandscape && styles.wide,
            { top: -distance / 2, bottom: -distance, transform: [{ translateY }] },
          ]}
        >
          <Image
            source={
              platform.isTablet && isLandscape ? images.animationBackgroundTabletTour : images.animationBackgroundTour
            }
            style={StyleSheet.absoluteFill}
          />
        </Animated.View>
      )}
    </FadeAnimationComponent>
  );
}

/**
 * In landscape, 25% more on both sides makes the picture one and a half times as wide as the area.
 */
const styles = StyleSheet.create({
  // Tints the background, so that the step's white sheet stands out from the white pages in the picture.
  shade: { ...StyleSheet.absoluteFill, backgroundColor: `${brandColors.accentBrand}4D` },
  picture: { position: 'absolute', left: 0, right: 0 },
  wide: { left: '-25%', right: '-25%' },
});
