/*
 * Lays out the welcome in two layers. `ScoreWall` is rendered first and so lies behind, moved by
 * the animated `translateY`. The scroll view above it holds the gradient and a white sheet, in
 * which `CrossFade` replaces one title block with the other above the account buttons. The design
 * flag is handed down to the parts and decides on the extra margin above the buttons.
 */
import { useEffect } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { translate, type TranslationKey } from '@/locale';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { TourCreateAccountBlockComponent } from '@/screens/auth/TourCreateAccountBlockComponent';
import { colors, LinearGradient, replacerText, useAppSafeArea } from '@/ui';
import { CrossFade } from '../parts/CrossFade';
import { useMotionSafeAnimation } from '../parts/motion';
import { ScoreWall } from '../parts/ScoreWall';
import { scaleSize, tourStyles } from '../parts/tourStyles';
import { TourTitle } from '../parts/TourTitle';

/**
 * Times are in milliseconds. The wall covers a distance of 420 in 10 seconds, which is 42 per
 * second on average.
 */
const slide = { from: -300, to: 120, duration: 10_000, delay: 700 };
/** Colors of the gradient above the text. Their opacity is eased, so that the gradient has no visible edges. */
const gradientColors = ['#ffffff00', '#ffffff1a', '#ffffff66', '#ffffffbf', '#fffffff2', colors.white] as const;

/** Content of the welcome: a moving background, a text that is replaced by a second one, and the sign-up buttons. */
export function TourStartComponent({ isRebrandingExp }: { isRebrandingExp: boolean }) {
  // Added to the padding of the sheet, so that the buttons stay clear of the system area at the
  // bottom edge.
  const { bottom } = useAppSafeArea();
  const translateY = useMotionSafeAnimation(slide);

  // The empty dependency list reports the event once per mount, not on each render.
  useEffect(() => reportEvent(AnalyticsEvents.TOUR_AUTHENTICATION_SHOW), []);

  const renderTitle = (title: TranslationKey, text: TranslationKey) => (
    <TourTitle
      title={replacerText({ text: translate(title) })}
      subTitle={translate(text)}
      isRebrandingExp={isRebrandingExp}
    />
  );

  // Counted from the same start, the first text fades out from 4200 to 5050 ms and the second
  // fades in from 4800 to 5450 ms, so they overlap for 250 ms.
  return (
    <>
      <ScoreWall isRebrandingExp={isRebrandingExp} translateY={translateY} />
      <ScrollView contentContainerStyle={styles.content}>
        <LinearGradient colors={gradientColors} style={styles.gradient} />
        <View style={[styles.sheet, { paddingBottom: bottom + scaleSize(20) }]}>
          <CrossFade
            first={renderTitle('screen_tour.immerse', 'screen_tour.start_describe')}
            second={renderTitle('screen_tour.join', 'screen_tour.fact_sub_title')}
            fadeOut={{ delay: 4200, duration: 850 }}
            fadeIn={{ delay: 4800, duration: 650 }}
          />
          <View style={[tourStyles.column, !isRebrandingExp && styles.apart]}>
            <TourCreateAccountBlockComponent isRebrandingStyle={isRebrandingExp} />
          </View>
        </View>
      </ScrollView>
    </>
  );
}

/**
 * The margin of -1 lets the sheet overlap the gradient slightly, so that no thin line shows
 * between them.
 */
const styles = StyleSheet.create({
  content: { flexGrow: 1, justifyContent: 'flex-end' },
  gradient: { height: scaleSize(130), marginBottom: -1 },
  sheet: { backgroundColor: colors.white },
  apart: { marginTop: scaleSize(16) },
});
