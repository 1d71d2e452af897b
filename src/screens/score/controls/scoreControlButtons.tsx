/*
 * Holds the buttons of the playback bar, each connected to the store so that the bar only has to
 * say whether they're enabled. A press reports an analytics event and then changes the store or
 * calls the player, except for Play, which hands everything to `handlePlayPress`, and full screen,
 * which reports last. The loop and cursor buttons also count as activity on the score.
 */
import { useRef } from 'react';
import { LayoutAnimation, StyleSheet, type View } from 'react-native';
import { translate } from '@/locale';
import { incrementActivityScoreCount } from '@/modules/score/activityCount';
import { handlePlayPress } from '@/modules/score/handlePlayPress';
import { rzn } from '@/modules/score/rzn';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { useActions, useValues } from '@/store';
import { AppIcon, colors, CommonTouchable } from '@/ui';
import { ScoreOnboardingContainer } from '../onboarding/ScoreOnboardingContainer';
import { reportScoreEvent } from '../reportScoreEvent';
import { ScoreControlButton } from './ScoreControlButton';

interface Props {
  /** False until the score has loaded. */
  isEnabled: boolean;
}

const { getIsCursorVisible, getIsFullScreen, getIsKeyboardVisible, getIsLoopEnabled, getIsPlaying } =
  scoreStoreChunk.props;
/**
 * Adds the activity counter to the score actions, so that `useActions` provides both. It's built
 * once here rather than on each render.
 */
const actions = { ...scoreStoreChunk.actions, countActivity: incrementActivityScoreCount };

export function ScoreLoopButton({ isEnabled }: Props) {
  const [isLoopEnabled, isKeyboardVisible] = useValues([getIsLoopEnabled, getIsKeyboardVisible]);
  const { toggleLoop, countActivity } = useActions(actions);
  // `isLoopEnabled` still has its value from before the press. If the loop is on, the event is
  // therefore the one for removing it, even though `toggleLoop` runs afterwards.
  function handlePress() {
    reportEvent(AnalyticsEvents.CHANGE_LOOP_STATUS, isKeyboardVisible ? { ui: 'keyboard' } : undefined);
    reportScoreEvent(isLoopEnabled ? AnalyticsEvents.SCORE_LOOP_REMOVE : AnalyticsEvents.SCORE_LOOP_CLICK);
    toggleLoop();
    // Not awaited, so the loop changes without waiting for the count.
    void countActivity();
  }
  return (
    <ScoreControlButton
      icon="loopScore"
      label={translate('score.loop')}
      isEnabled={isEnabled}
      selected={isLoopEnabled}
      onPress={handlePress}
    />
  );
}

/**
 * Has no on or off state, so it passes no `selected` and isn't announced as a toggle.
 */
export function ScoreRewindButton({ isEnabled }: Props) {
  function handlePress() {
    reportScoreEvent(AnalyticsEvents.SCORE_REWIND);
    void rzn.sdk.rewind();
  }
  return (
    <ScoreControlButton
      icon="rewindScore"
      label={translate('score.rewind')}
      isEnabled={isEnabled}
      onPress={handlePress}
    />
  );
}

/**
 * Has its own touchable because its colors are reversed: a blue icon on a white circle. The state
 * is conveyed by the icon and the label, not by `aria-pressed`. A press may bring up the
 * auto-scroll offer first, since `handlePlayPress` decides about that.
 */
export function ScorePlayButton({ isEnabled }: Props) {
  const [isPlaying] = useValues([getIsPlaying]);
  return (
    <CommonTouchable
      accessibilityRole="button"
      accessibilityLabel={translate(isPlaying ? 'courses.player.pause' : 'courses.player.play')}
      aria-disabled={!isEnabled}
      activeOpacity={0.8}
      hitSlop={8}
      onPress={isEnabled ? handlePlayPress : undefined}
      style={styles.play}
    >
      <AppIcon
        icon={isPlaying ? 'stopFilled2' : 'playFilled2'}
        tint="blue600"
        style={[styles.playIcon, !isEnabled && styles.disabled]}
      />
    </CommonTouchable>
  );
}

export function ScoreCursorButton({ isEnabled }: Props) {
  const [isCursorVisible] = useValues([getIsCursorVisible]);
  const { setIsCursorVisible, countActivity } = useActions(actions);
  // The second onboarding step is anchored to this ref, so it must stay attached to the button.
  const buttonRef = useRef<View>(null);
  function handlePress() {
    reportScoreEvent(
      isCursorVisible ? AnalyticsEvents.SCORE_CURSOR_TOGGLE_OFF : AnalyticsEvents.SCORE_CURSOR_TOGGLE_ON,
    );
    void countActivity();
    // Sets the opposite of the rendered value, while the loop and full-screen buttons leave the
    // toggling to the store.
    setIsCursorVisible(!isCursorVisible);
  }
  return (
    <>
      <ScoreControlButton
        ref={buttonRef}
        icon="cursor"
        label={translate('score.cursor')}
        isEnabled={isEnabled}
        selected={isCursorVisible}
        onPress={handlePress}
      />
      <ScoreOnboardingContainer step={2} anchor={buttonRef} />
    </>
  );
}

export function ScoreFullscreenButton({ isEnabled }: Props) {
  const [isFullScreen] = useValues([getIsFullScreen]);
  const { toggleFullscreen } = useActions(actions);
  function handlePress() {
    toggleFullscreen();
    // Animates just the next layout change, so it has to stay in the same handler as the toggle.
    // Without it, the layout would jump.
    LayoutAnimation.configureNext(LayoutAnimation.Presets.easeInEaseOut);
    // The same event is sent for entering and leaving full screen.
    reportScoreEvent(AnalyticsEvents.SCORE_FULLSCREEN_BUTTON_CLICK);
  }
  return (
    <ScoreControlButton
      icon={isFullScreen ? 'scoreCollapseFullscreen' : 'scoreFullscreen'}
      label={translate('courses.player.full_screen')}
      isEnabled={isEnabled}
      onPress={handlePress}
    />
  );
}

/**
 * The white circle is 32 px wide, and the `hitSlop` of 8 extends its touch area to 48 px.
 */
const styles = StyleSheet.create({
  play: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 32,
    height: 32,
    borderRadius: 16,
    backgroundColor: colors.white,
  },
  playIcon: { width: 20, height: 20 },
  disabled: { opacity: 0.6 },
});
