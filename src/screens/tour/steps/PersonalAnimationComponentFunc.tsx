/*
 * Fills a StepSheet with two cross-fading facts above a progress bar. The facts run on fixed
 * delays and don't control the flow: the bar's onFinish is what opens the notification step. An
 * experiment flag chooses between the native bar and TimedProgressBar, and both get the same
 * callback.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { NativeProgressBar } from '@platform';
import { platform, useWindowDimensions } from '@/core';
import { localizeNumber, translate, type TranslationKey } from '@/locale';
import { useIsNativeProgressBarExp } from '@/modules/ab/experimentFlags';
import { marketingStoreChunk } from '@/modules/marketing/marketingStoreChunk';
import { tourInstallScreenStoreChunk } from '@/modules/tour/tourInstallScreenStoreChunk';
import { TourSteps } from '@/modules/tour/tourSteps';
import { useActions, useValues } from '@/store';
import { AppText, brandColors, colors, layout, OnboardingTitleComponent, replacerText, useAppSafeArea } from '@/ui';
import { CrossFade } from '../parts/CrossFade';
import { scaleSize, tourStyles } from '../parts/tourStyles';
import { StepSheet } from './StepSheet';
import { TimedProgressBar } from './TimedProgressBar';

/** Shows a progress bar with two facts about the catalog, one after the other, and then opens the next step. */
export const PersonalAnimationComponentFunc = memo(function PersonalAnimationComponentFunc({
  isRebrandingExp,
}: {
  isRebrandingExp: boolean;
}) {
  // Both counts have a fixed fallback below. Because it is applied with ||, a count of 0 is
  // replaced too, so the facts never show zero.
  const [{ scoresNew, offScoresCount }] = useValues([marketingStoreChunk.props.getContentFields]);
  // Steps shows no continue button for this screen, so whichever bar is rendered must call this
  // when it ends.
  const { openNextStep } = useActions({
    openNextStep: () => tourInstallScreenStoreChunk.actions.setStep(TourSteps.SET_NOTIFICATION_SCREEN),
  });
  const hasNativeProgressBar = useIsNativeProgressBarExp();
  const { width } = useWindowDimensions();
  const { bottom } = useAppSafeArea();

  // The count is localized without decimals before it goes into the translation, and replacerText
  // then processes the finished sentence. Both facts use this function, so they share one style in
  // each design.
  function renderFact(key: TranslationKey, count: number) {
    const text = replacerText({ text: translate(key, { count: localizeNumber(count, { precision: 0 }) }) });
    if (isRebrandingExp) return <OnboardingTitleComponent title={text} />;
    return <AppText role="heading" rawText={text} style={[tourStyles.column, tourStyles.heading, styles.fact]} />;
  }

  // The fade-out takes until 2750 + 350 = 3100 ms, which is the fade-in delay of the rebranded
  // design. The other design waits until 3400 ms, 300 ms longer. When changing one of these
  // numbers, check the others, and also the bar's running time, since its end closes the step.
  return (
    <StepSheet exitDuration={500}>
      <CrossFade
        first={renderFact('marketing.fact1', scoresNew || 278859)}
        second={renderFact('marketing.fact2', offScoresCount || 44000)}
        fadeOut={{ delay: 2750, duration: 350 }}
        fadeIn={{ delay: isRebrandingExp ? 3100 : 3400, duration: 350 }}
      />
      <View style={[tourStyles.column, { marginBottom: bottom + scaleSize(32) }]}>
        {hasNativeProgressBar ? (
          <NativeProgressBar
            style={styles.nativeBar}
            colorGradient1="#19F3FF"
            colorGradient2={brandColors.additionalDefault}
            textColor={colors.text900}
            height={platform.isTablet ? 30 : 20}
            width={platform.isTablet ? layout.maxWidthTabletContainer : width - 40}
            onFinish={openNextStep}
          />
        ) : (
          <TimedProgressBar isRebrandingExp={isRebrandingExp} onFinish={openNextStep} />
        )}
      </View>
    </StepSheet>
  );
});

/**
 * The heading has fixed sizes for tablet and phone here, and comes last in the style list so that
 * it overrides the shared heading style.
 */
const styles = StyleSheet.create({
  fact: platform.isTablet ? { fontSize: 36, lineHeight: 46 } : { fontSize: 24, lineHeight: 32 },
  nativeBar: { alignSelf: 'center', marginTop: 40 },
});
