/*
 * Presents the outcome of a take as a panel that slides over the screen, with two partial grades
 * and a final grade averaged from them. useUnseenResults picks the results that still need showing
 * from the store, and its pair of values fits the two props of AutogradeResultsView. The view
 * keeps no record of being dismissed: it calls onDismiss, and the hook then returns null until a
 * different results object arrives.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { SlideInDown, SlideOutDown } from 'react-native-reanimated';
import { AutoFocusArea } from '@platform';
import { useIsLandscape } from '@/core';
import { type AutogradeResults, AutogradeState, autogradeStoreChunk } from '@/modules/autograde/autogradeStoreChunk';
import { reportPracticeEvent } from '@/modules/autograde/takeThunks';
import { useBackPress } from '@/modules/navigation/navigationHooks';
import { AnalyticsEvents } from '@/reporting';
import { useValues } from '@/store';
import { AppIcon, AppText, type AppTextProps, brandColors, PrimaryButton, SafeAreaView } from '@/ui';
import { CloseButton } from '../CloseButton';
import { FinalGradeView } from './FinalGradeView';

const { getResults, getScore, getState } = autogradeStoreChunk.props;

/** Returns the results of the last take until they are dismissed, and a function to dismiss them. */
export function useUnseenResults() {
  // Both values are needed: results may be present in the store while the state is something other
  // than Reviewing.
  const [state, results] = useValues([getState, getResults]);
  // Held in component state, so a remount of the calling component forgets the dismissal and can
  // show the same results again.
  const [dismissedResults, setDismissedResults] = useState<AutogradeResults | null>(null);
  // Compares by reference, so a new results object counts as unseen even if its grades equal the
  // previous ones. Before any results exist, null equals the initial null and nothing is shown.
  const hasUnseenResults = state === AutogradeState.Reviewing && results !== dismissedResults;
  return [hasUnseenResults ? results : null, () => setDismissedResults(results)] as const;
}

/**
 * The props are spread last, so a caller can still override the color.
 */
const LightText = (props: AppTextProps) => <AppText brandColor="contentOnColor" {...props} />;

interface Props {
  results: AutogradeResults;
  /**
   * Shared by the back press, the main button and the close button, so it must not depend on which
   * of them was used.
   */
  onDismiss: () => void;
}

export function AutogradeResultsView({ results: { accuracy, rhythm }, onDismiss }: Props) {
  const [score] = useValues([getScore]);
  const isLandscape = useIsLandscape();
  // The empty dependency list ties the event to mounting, so later renders with other props or
  // another orientation don't report it again.
  useEffect(() => reportPracticeEvent(AnalyticsEvents.SCORE_PRACTICE_MODE_COMPLETE), []);
  useBackPress(onDismiss);
  // Grades of 85 and 90 average 87.5 and round to 88. If a grade is undefined the sum is NaN,
  // which the fallback turns into 0, so the gauge gets a usable number.
  const finalGrade = Math.round((accuracy + rhythm) / 2) || 0;

  return (
    // During the exit animation, taps reach the controls below.
    <Animated.View
      pointerEvents="box-none"
      entering={SlideInDown}
      exiting={SlideOutDown}
      style={StyleSheet.absoluteFill}
    >
      <AutoFocusArea role="dialog" aria-label="Song Complete" style={styles.panel}>
        <SafeAreaView style={[styles.halves, isLandscape ? styles.sideBySide : styles.stacked]}>
          <View style={[styles.info, isLandscape && styles.half]}>
            <LightText font="f10w500vf" textTransform="uppercase" rawText="Song Complete" />
            <View style={styles.divider} />
            <LightText role="heading" font="f20w400vf" numberOfLines={2} rawText={score?.title ?? ''} />
            <View style={styles.divider} />
            <View style={styles.row}>
              <GradeBlock type="accuracy" grade={accuracy} />
              <GradeBlock type="rhythm" grade={rhythm} />
            </View>
            <View style={styles.divider} />
          </View>
          <View style={[styles.half, styles.finalGrade]}>
            <FinalGradeView finalGrade={finalGrade}>
              <LightText font="f13w400vf" textTransform="uppercase" rawText="Score" />
              <LightText testID="practice-grade" font="f56w400display" rawText={`${finalGrade}%`} />
            </FinalGradeView>
            <PrimaryButton
              text="Review & Try Again"
              onPress={onDismiss}
              style={styles.button}
              pressedStyle={styles.pressed}
              textStyle={styles.buttonText}
            />
          </View>
        </SafeAreaView>
        <CloseButton theme="outline" size="small" onPress={onDismiss} />
      </AutoFocusArea>
    </Animated.View>
  );
}

/**
 * The keys serve as the `type` prop of GradeBlock and also end up in its test IDs, so renaming one
 * changes the ID that tests look up. The label can differ from the key: accuracy is shown as
 * "Pitch".
 */
const gradeTypes = {
  accuracy: { icon: 'autogradePitch', label: 'Pitch' },
  rhythm: { icon: 'autogradeRhythm', label: 'rhythm' },
} as const;

/**
 * A missing grade is shown as 0%, in line with the fallback for the final grade.
 */
const GradeBlock = ({ type, grade }: { type: keyof typeof gradeTypes; grade: number }) => (
  // Reversed, so that screen readers read the label before the grade.
  <View style={[styles.half, styles.reversed]}>
    <LightText font="f13w500vf" textTransform="uppercase" rawText={gradeTypes[type].label} style={styles.label} />
    <View style={styles.row}>
      <AppIcon icon={gradeTypes[type].icon} brandTint="contentOnColor" style={styles.icon} />
      <LightText testID={`practice-${type}`} font="f44w400display" rawText={`${grade ?? 0}%`} />
    </View>
  </View>
);

/**
 * The layout styles build on `halves` and must come after it in the style array. In portrait,
 * `stacked` lowers the maximum width from 960 to 480 and raises the top padding from 20 to 80,
 * while the bottom keeps 20.
 */
const styles = StyleSheet.create({
  panel: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: brandColors.autogradeResultsBackground,
  },
  halves: { flex: 1, width: '100%', maxWidth: 960, gap: 32, paddingVertical: 20, paddingHorizontal: 32 },
  sideBySide: { flexDirection: 'row', maxHeight: 480 },
  stacked: { maxWidth: 480, maxHeight: 820, paddingTop: 80 },
  half: { flex: 1 },
  reversed: { flexDirection: 'column-reverse' },
  info: { justifyContent: 'center', gap: 12 },
  finalGrade: { alignItems: 'center', gap: 16 },
  divider: { height: 1, backgroundColor: brandColors.contentOnColor },
  row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  icon: { width: 40, height: 40 },
  label: { opacity: 0.5 },
  button: { paddingLeft: 32, paddingRight: 32, borderRadius: 22, backgroundColor: brandColors.contentOnColor },
  pressed: { backgroundColor: brandColors.backgroundHighlight },
  buttonText: { color: brandColors.autogradeAccent },
});
