/*
 * Row below the score with the play button, the timeline and the recording button. The two buttons
 * keep no state of their own. They read the store, pass a press on to the engine or to the take
 * thunks, and change their look once the store reports the new state.
 */
import { StyleSheet, View } from 'react-native';
import { translate } from '@/locale';
import { AutogradeState, autogradeStoreChunk } from '@/modules/autograde/autogradeStoreChunk';
import { reportPracticeEvent, startTake, stopTake } from '@/modules/autograde/takeThunks';
import { rzn, zeqMode } from '@/modules/score/rzn';
import { AnalyticsEvents } from '@/reporting';
import { useValues } from '@/store';
import { AppIcon, brandColors, CommonTouchable } from '@/ui';
import { AutogradeTimeline } from '../timeline/AutogradeTimeline';

const { getIsPlaying, getState } = autogradeStoreChunk.props;
const { SCORE_PRACTICE_MODE_PAUSE_CLICK, SCORE_PRACTICE_MODE_PLAY_CLICK, SCORE_PRACTICE_MODE_PLAY_RECORD_CLICK } =
  AnalyticsEvents;

export const AutogradeScreenFooter = () => (
  <View style={styles.row}>
    <AutogradePlayButton />
    <AutogradeTimeline />
    <AutogradeRecordingButton />
  </View>
);

/**
 * Pauses or plays, depending on `isPlaying`. It is disabled during a recording, even if
 * `isPlaying` is set, so in this row a take can only be ended with the recording button.
 */
function AutogradePlayButton() {
  const [state, isPlaying] = useValues([getState, getIsPlaying]);
  const isRecording = state === AutogradeState.Recording;

  // The result of the engine's call isn't awaited. The icon changes when `getIsPlaying` does, not
  // on the press itself.
  function pause() {
    reportPracticeEvent(SCORE_PRACTICE_MODE_PAUSE_CLICK);
    void rzn.sdk.pause();
  }
  // The engine gets the same call in both cases. Only the reported event differs, to tell playback
  // while reviewing from ordinary playback.
  function play() {
    reportPracticeEvent(
      state === AutogradeState.Reviewing ? SCORE_PRACTICE_MODE_PLAY_RECORD_CLICK : SCORE_PRACTICE_MODE_PLAY_CLICK,
    );
    void rzn.sdk.play(zeqMode.ZeqMidiPlayback, '');
  }

  return (
    <CommonTouchable
      accessibilityLabel={translate(isPlaying ? 'courses.player.pause' : 'courses.player.play')}
      disabled={isRecording}
      onPress={isPlaying ? pause : play}
      style={[styles.button, isRecording ? styles.disabled : styles.play]}
    >
      <AppIcon icon={isPlaying ? 'autogradePause' : 'playFilled'} brandTint="contentOnColor" style={styles.icon} />
    </CommonTouchable>
  );
}

/**
 * Starts a take, or stops the one being recorded. Unlike the play button it is never disabled, as
 * it has to work in both states.
 */
function AutogradeRecordingButton() {
  const isRecording = useValues([getState])[0] === AutogradeState.Recording;
  return (
    <CommonTouchable
      accessibilityLabel={translate(isRecording ? 'practice.stop_recording' : 'practice.record')}
      onPress={() => void (isRecording ? stopTake() : startTake())}
      style={[styles.button, styles.ring]}
    >
      <View style={isRecording ? styles.square : styles.disc} />
    </CommonTouchable>
  );
}

const red = brandColors.autogradeRecording;

/**
 * The ring's border leaves 44 - 2 * 2 = 40 inside, so the disc of 36 has a gap of 2 all around.
 * Change these sizes together.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', marginHorizontal: 12 },
  button: { alignItems: 'center', justifyContent: 'center', width: 44, height: 44, borderRadius: 26 },
  play: { backgroundColor: brandColors.contentPrimary },
  disabled: { backgroundColor: brandColors.backgroundDisabled },
  icon: { width: 20, height: 20 },
  ring: { borderWidth: 2, borderColor: red },
  disc: { width: 36, height: 36, borderRadius: 18, backgroundColor: red },
  square: { width: 16, height: 16, backgroundColor: red },
});
