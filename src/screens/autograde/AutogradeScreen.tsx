/*
 * Shows a score in practice mode, with the engine's score view in the middle, the controls around
 * it, and overlays for preparing, results, loading and calibration stacked above them in that
 * order. Each new score resets the shared autograde state, and gaining focus puts the score viewer
 * into practice mode. The header, the calibration overlay and a failing score view all leave
 * through the same `close`. Its `isClosing` flag then unmounts the engine's view and the results,
 * and brings the loader back.
 */
import { useEffect, useRef, useState } from 'react';
import { StatusBar, StyleSheet, View } from 'react-native';
import { useIsFocused } from '@react-navigation/native';
import { AutoFocusArea } from '@platform';
import { useTimeout } from '@/core';
import { getHasSessionEnded } from '@/modules/auth/authStoreChunk';
import { autogradeStoreChunk, useLoadAutogradeScreenStore } from '@/modules/autograde/autogradeStoreChunk';
import { resetUnfinishedCalibration } from '@/modules/autograde/calibration';
import { reportPracticeEvent } from '@/modules/autograde/takeThunks';
import { useAppRoute, useOnFocus } from '@/modules/navigation/navigationHooks';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { scoreStoreChunk, TScoreViewerMode } from '@/modules/score/scoreStoreChunk';
import { AnalyticsEvents } from '@/reporting';
import { getStoreValue, useActions, useValues } from '@/store';
import { Orientation } from '@/system';
import { brandColors, Loader, RootViewScreenComponent, useAppSafeArea } from '@/ui';
import { AutogradeCalibrationOverlay, useCalibrationOverlay } from './AutogradeCalibrationOverlay';
import { AutogradeScoreView } from './AutogradeScoreView';
import { AutogradeScreenFooter } from './controls/AutogradeScreenFooter';
import { AutogradeScreenHeader } from './controls/AutogradeScreenHeader';
import { AutogradePreparingOverlay } from './results/AutogradePreparingOverlay';
import { AutogradeResultsView, useUnseenResults } from './results/AutogradeResultsView';
import { useClosePracticeMode } from './useClosePracticeMode';

/** Delays in ms before the display is locked to landscape, and before the engine's view is mounted. */
const lockDelay = 2000;
/**
 * Counted from mounting, like `lockDelay`, so the landscape lock is requested 3000 ms before the
 * engine's view may appear.
 */
const engineDelay = 5000;

const { actions, getRoot, props } = autogradeStoreChunk;

/**
 * Prepares both stores for `score` and cleans up after it. The autograde state is shared, so the
 * order of reset, save and restore below matters.
 */
function useInitPracticeMode(score: ScoreRecord | null) {
  const { setViewerMode } = useActions(scoreStoreChunk.actions);
  // The cleanup puts the classic mode back, so that practice mode doesn't stay on for a score
  // viewed elsewhere.
  useOnFocus(() => {
    setViewerMode(TScoreViewerMode.practice);
    return () => void setViewerMode(TScoreViewerMode.classic);
  }, [setViewerMode]);
  const { setScore, reset, restoreVisit } = useActions(actions);
  // The state is reset before `setScore`, so that the new score is written onto a fresh state. The
  // cleanup resets it again when the score changes or the screen unmounts.
  useEffect(() => {
    resetUnfinishedCalibration();
    reset();
    setScore(score);
    reportPracticeEvent(AnalyticsEvents.SCORE_PRACTICE_MODE_VIEW);
    return () => void reset();
  }, [score, setScore, reset]);

  // Another practice mode can open above this one, with another score. Both use the same state.
  const visit = useRef<ReturnType<typeof getRoot>>(undefined);
  // Saves the whole state on leaving and puts it back on return, but only if the store no longer
  // holds this score. Example: A is open and B opens above it. Back on A, the stored score isn't
  // A, so A's saved state returns. If the store still holds A, its current state is kept. On the
  // first focus nothing has been saved yet.
  useOnFocus(() => {
    if (visit.current && getStoreValue(props.getScore) !== score) restoreVisit(visit.current);
    return () => void (visit.current = getStoreValue(getRoot));
  }, [score, restoreVisit]);
}

/** Covers the screen until the score has loaded, and again while the screen closes. The display may rotate then. */
function AutogradeLoadingOverlay({ isLoaded, isClosing }: { isLoaded: boolean; isClosing: boolean }) {
  useTimeout(Orientation.lockToLandscape, lockDelay, !isClosing);
  return (!isLoaded || isClosing) && <Loader style={styles.loading} />;
}

export default function AutogradeScreen() {
  useLoadAutogradeScreenStore();
  const { uri = '', score = null } = useAppRoute<{ uri: string; score: ScoreRecord }>();
  useInitPracticeMode(score);
  const { isClosing, close } = useClosePracticeMode();
  const [isLoaded, hasSessionEnded] = useValues([props.getIsLoaded, getHasSessionEnded]);
  const calibrationOverlay = useCalibrationOverlay();
  const [results, dismissResults] = useUnseenResults();

  // Never set back to false, so after a visit to another screen the engine's view mounts again
  // without a second delay.
  const [hasEngineDelayPassed, setHasEngineDelayPassed] = useState(false);
  useTimeout(() => setHasEngineDelayPassed(true), engineDelay);
  // Release the engine while another screen is on top. There is only one engine, which another score may need, and a
  // take must not continue unseen.
  const usesEngine = useIsFocused() && hasEngineDelayPassed && !isClosing && !hasSessionEnded;

  const { top, right, bottom, left } = useAppSafeArea({ top: 20, right: 20, bottom: 20, left: 20 });
  return (
    <RootViewScreenComponent style={styles.screen}>
      <StatusBar hidden />
      <AutoFocusArea isActive={!isClosing && !results && !calibrationOverlay.isOpen} style={styles.column}>
        <View
          style={[styles.column, { paddingTop: top, paddingRight: right, paddingBottom: bottom, paddingLeft: left }]}
        >
          <View style={styles.score}>{usesEngine && <AutogradeScoreView uri={uri} onFailure={close} />}</View>
          {isLoaded && <AutogradeScreenFooter />}
        </View>
        {isLoaded && <AutogradeScreenHeader onClose={close} />}
      </AutoFocusArea>
      <AutogradePreparingOverlay />
      {!isClosing && results && <AutogradeResultsView results={results} onDismiss={dismissResults} />}
      <AutogradeLoadingOverlay isLoaded={isLoaded} isClosing={isClosing} />
      {!isClosing && calibrationOverlay.isOpen && (
        <AutogradeCalibrationOverlay onDone={calibrationOverlay.dismiss} onClose={close} />
      )}
    </RootViewScreenComponent>
  );
}

const styles = StyleSheet.create({
  screen: { overflow: 'hidden' },
  column: { flex: 1, width: '100%' },
  score: { flex: 1, marginVertical: 8 },
  loading: { backgroundColor: brandColors.backgroundDefault },
});
