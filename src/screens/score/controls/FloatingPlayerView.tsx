/*
 * Picks the controls that suit the current score and lays them out in a rounded bar. Whether the
 * score is a PDF and whether it has loaded come from the store, so the component needs no props
 * and re-renders on its own. The loading state is passed down to each button, which handles its
 * own presses.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { platform } from '@/core';
import { translate } from '@/locale';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { type RootState, useValues } from '@/store';
import { colors } from '@/ui';
import {
  ScoreCursorButton,
  ScoreFullscreenButton,
  ScoreLoopButton,
  ScorePlayButton,
  ScoreRewindButton,
} from './scoreControlButtons';

const { getCurrentScore, getIsSuccessLoading } = scoreStoreChunk.props;
/**
 * Undefined while there's no current score, so the full bar is shown until a PDF is known to be
 * open.
 */
const getIsPdf = (state: RootState) => getCurrentScore(state)?.isPdf;

/** Floating bar with the playback controls. A PDF can't be played, so it only has the full-screen button. */
export const FloatingPlayerView = memo(function FloatingPlayerView() {
  // Until loading succeeds, the buttons are visible but ignore presses.
  const [isPdf, isEnabled] = useValues([getIsPdf, getIsSuccessLoading]);
  return (
    <View style={styles.holder}>
      {isPdf ? (
        <View style={styles.single}>
          <ScoreFullscreenButton isEnabled={isEnabled} />
        </View>
      ) : (
        <View role="toolbar" aria-label={translate('score.playback')} style={styles.bar}>
          <ScoreLoopButton isEnabled={isEnabled} />
          <ScoreRewindButton isEnabled={isEnabled} />
          <View style={styles.play}>
            <ScorePlayButton isEnabled={isEnabled} />
          </View>
          <ScoreCursorButton isEnabled={isEnabled} />
          <ScoreFullscreenButton isEnabled={isEnabled} />
        </View>
      )}
    </View>
  );
});

/**
 * `box-none` lets touches on the empty space around the bar reach the score below, while the
 * buttons still respond. A bar of 335 px has 303 px inside its padding. Four buttons of 32 px and
 * the 72 px slot for Play take 200 px, and `space-between` spreads the remaining 103 px.
 */
const styles = StyleSheet.create({
  holder: { paddingHorizontal: 16, paddingBottom: 16, pointerEvents: 'box-none' },
  single: {
    alignItems: 'center',
    alignSelf: 'flex-end',
    justifyContent: 'center',
    width: 44,
    height: 44,
    borderRadius: 22,
    backgroundColor: colors.controlsBackground,
  },
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'center',
    justifyContent: 'space-between',
    width: '100%',
    maxWidth: platform.isTablet ? 400 : 335,
    height: 44,
    paddingHorizontal: 16,
    borderRadius: 22,
    backgroundColor: colors.controlsBackground,
  },
  // In a narrow window, the space around the button shrinks before the other buttons do.
  play: { flexBasis: 72, flexShrink: 9, minWidth: 32, alignItems: 'center' },
});
