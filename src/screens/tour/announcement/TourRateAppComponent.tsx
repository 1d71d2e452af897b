/*
 * Renders the review request of the announcement, a picture above a title, and reports the step
 * when it appears. The buttons belong to the parent screen.
 */
import { useEffect } from 'react';
import { Image, StyleSheet } from 'react-native';
import { reportTourUpdateStep } from '@/modules/tour/announcement';
import { brandColors, FadeAnimationComponent, images, layout, OnboardingTitleComponent } from '@/ui';
import { scaleSize } from '../parts/tourStyles';

export function TourRateAppComponent() {
  // The empty dependency list ties the report to mounting, so a re-render doesn't report the step
  // again.
  useEffect(() => reportTourUpdateStep('review'), []);
  return (
    <FadeAnimationComponent withExiting={false}>
      <Image source={images.tourUpdateRateApp} resizeMode="contain" style={styles.picture} />
      <OnboardingTitleComponent
        title={'Say thanks\nLeave us a review!'}
        subTitle="Share your thoughts and feedback so we can continue to make the app better."
        contentStyle={styles.titleBlock}
        titleStyle={styles.title}
      />
    </FadeAnimationComponent>
  );
}

/**
 * The picture takes the free height up to its maximum, which leaves the title its own space.
 */
const styles = StyleSheet.create({
  picture: { flex: 1, maxHeight: layout.imageMaxHeight, backgroundColor: brandColors.additionalDefaultSubdued },
  titleBlock: { marginTop: scaleSize(28) },
  title: { fontSize: scaleSize(44), lineHeight: scaleSize(42) },
});
