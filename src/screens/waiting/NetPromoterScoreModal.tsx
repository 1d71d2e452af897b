/*
 * Runs the survey in two stages: an invitation, and then the questions with a score and a comment.
 * The store decides whether it is shown. `Survey` holds the stage, `useSlide` moves the box and
 * tells when it may close, and `Questions` keeps the answers until they are submitted. Closing
 * goes through `reportAndClose`, which reports one event and then starts the slide. The store is
 * updated only after that slide, except on tablets, where this happens at once.
 */
import { useEffect, useState } from 'react';
import {
  Animated,
  Easing,
  Keyboard,
  Modal,
  Pressable,
  ScrollView,
  StyleSheet,
  Text,
  TextInput,
  View,
} from 'react-native';
import { platform, useIsLandscape, useWindowDimensions } from '@/core';
import { changeNetPromoterScoreModalVisibility, getNetPromoterScoreModalStatus } from '@/legacy/feedback';
import { translate } from '@/locale';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { useActions, useValues } from '@/store';
import { Backdrop, colors, KeyboardSpacer, layout, LinkButton, ThemedButton, styleConstants } from '@/ui';
import { postNetPromoterScoreFeedback } from './feedbackThunks';
import { NetPromoterScore } from './NetPromoterScore';

/** Survey that asks whether the user would recommend the app. Nothing opens it today. */
export function NetPromoterScoreModal() {
  const [isShown] = useValues([getNetPromoterScoreModalStatus]);
  // Mounting the survey only while it is shown gives each opening a fresh state: it starts with
  // the invitation, an empty comment and no score.
  return isShown ? <Survey /> : null;
}

/**
 * Rises quickly and then slows down, so the box covers most of the distance early.
 */
const easing = Easing.bezier(0.23, 1, 0.32, 1);

/** Animates the survey. On a phone, it slides in from below and out again. On a tablet, it doesn't move. */
function useSlide(onClosed: () => void) {
  const { height } = useWindowDimensions();
  // The initializer function creates the animated value once and keeps it across renders. A tablet
  // starts at 1, the final position.
  const [progress] = useState(() => new Animated.Value(platform.isTablet ? 1 : 0));
  const [isClosing, setIsClosing] = useState(false);

  useEffect(() => {
    if (!platform.isTablet) Animated.timing(progress, { toValue: 1, easing, useNativeDriver: false }).start();
  }, [progress]);

  // On a phone, `onClosed` runs as the callback of the animation. Calling it earlier would unmount
  // the survey before it has slid out.
  function close() {
    setIsClosing(true);
    if (platform.isTablet) onClosed();
    else Animated.timing(progress, { toValue: 0, easing, useNativeDriver: false }).start(onClosed);
  }
  // Maps the progress to an offset from the final position. With a window height of 800, progress
  // 0 gives 800, which is below the screen, 0.5 gives 400 and 1 gives 0.
  const translateY = progress.interpolate({ inputRange: [0, 1], outputRange: [height, 0] });
  return { isClosing, close, slideStyle: { transform: [{ translateY }] } };
}

function Survey() {
  const { closeModal, postFeedback } = useActions({
    closeModal: () => changeNetPromoterScoreModalVisibility(false),
    postFeedback: postNetPromoterScoreFeedback,
  });
  const { isClosing, close, slideStyle } = useSlide(closeModal);
  const [isInvitationShown, setIsInvitationShown] = useState(true);
  // Reported once per opening, because the survey mounts anew each time.
  useEffect(() => reportEvent(AnalyticsEvents.NPS_OPEN), []);
  useCloseOnRotate(closeModal);

  /** Reports an event and closes the survey. Ignores taps while it is already closing. */
  function reportAndClose(eventTitle: string, params?: Record<string, unknown>) {
    if (isClosing) return;
    reportEvent(eventTitle, params);
    close();
  }
  // Used for taps on the backdrop and for `onRequestClose`, which Android calls for its back
  // button.
  const dismiss = () => reportAndClose(AnalyticsEvents.NPS_CLOSE);
  function showQuestions() {
    reportEvent(AnalyticsEvents.NPS_ACCEPT);
    setIsInvitationShown(false);
  }
  // Posts the answers without waiting for the result, so the survey closes even while the request
  // is running. The check comes first here too, since `reportAndClose` guards only the event and
  // the closing, not the post.
  function submit(score: number, comment: string) {
    if (!isClosing) void postFeedback(score, comment);
    reportAndClose(AnalyticsEvents.NPS_SUBMIT, { score });
  }

  // The dark background is removed as soon as the closing starts, not after the slide.
  return (
    <Modal
      transparent
      aria-label={translate('net_promoter_score.title')}
      supportedOrientations={['portrait', 'landscape']}
      onRequestClose={dismiss}
    >
      <View style={[styles.page, !isClosing && styles.dark]}>
        <Backdrop onPress={dismiss} />
        <Animated.View style={[styles.box, slideStyle]}>
          <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.content}>
            {isInvitationShown ? (
              <Invitation onReject={() => reportAndClose(AnalyticsEvents.NPS_REJECT)} onAccept={showQuestions} />
            ) : (
              <Questions onSubmit={submit} />
            )}
          </ScrollView>
        </Animated.View>
      </View>
    </Modal>
  );
}

/** Closes the survey when a tablet is rotated. */
function useCloseOnRotate(onRotate: () => void) {
  const isLandscape = useIsLandscape();
  // Keeps the orientation from the first render, because the state is never set again. The effect
  // compares the current one with it.
  const [wasLandscape] = useState(isLandscape);
  useEffect(() => {
    // Calls the handler directly, so a rotation closes the survey without a slide or a close
    // event. Phones are left alone.
    if (platform.isTablet && isLandscape !== wasLandscape) onRotate();
  }, [isLandscape, wasLandscape, onRotate]);
}

const Invitation = ({ onReject, onAccept }: { onReject: () => void; onAccept: () => void }) => (
  <>
    <Text role="heading" style={styles.title}>
      {translate('net_promoter_score.title')}
    </Text>
    <Text style={styles.text}>{translate('net_promoter_score.subtitle')}</Text>
    <View style={styles.links}>
      <LinkButton text={translate('net_promoter_score.reject')} onPress={onReject} />
      <LinkButton text={translate('net_promoter_score.accept')} onPress={onAccept} />
    </View>
  </>
);

/**
 * The answers stay in this component until the button passes them up. A comment alone isn't
 * enough: without a score, the button has the disabled scheme and its handler does nothing.
 * Deselecting the number brings that state back.
 */
function Questions({ onSubmit }: { onSubmit: (score: number, comment: string) => void }) {
  const [score, setScore] = useState<number>();
  const [comment, setComment] = useState('');
  const placeholder = translate('net_promoter_score.nps_text_area_placeholder');
  // A tap beside the controls closes the keyboard, which a multiline field doesn't do through its
  // return key. `focusable={false}` keeps this wrapper from being a focus stop of its own.
  return (
    <Pressable focusable={false} onPress={Keyboard.dismiss}>
      <Text role="heading" style={[styles.title, styles.largeTitle]}>
        {translate('net_promoter_score.title')}
      </Text>
      <Text style={styles.text}>{translate('net_promoter_score.question')}</Text>
      <NetPromoterScore onChangeScore={setScore} />
      <View style={styles.scaleLabels}>
        <Text style={styles.scaleLabel}>{translate('net_promoter_score.nps_help_text_no')}</Text>
        <Text style={styles.scaleLabel}>{translate('net_promoter_score.nps_help_text_yes')}</Text>
      </View>
      <TextInput
        multiline
        disableFullscreenUI
        aria-label={placeholder}
        placeholder={placeholder}
        placeholderTextColor={colors.textPlaceholder}
        value={comment}
        onChangeText={setComment}
        style={styles.area}
      />
      <ThemedButton
        text={translate('net_promoter_score.submit_button')}
        scheme={score ? 'active' : 'disable'}
        onPress={() => score && onSubmit(score, comment)}
      />
      <KeyboardSpacer style={styles.spacer} />
    </Pressable>
  );
}

const cornerRadius = 8;

/**
 * On a phone the box touches the bottom of the screen, so only its upper corners are rounded. On a
 * tablet it is centered and all four are.
 */
const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: platform.isTablet ? 'center' : 'flex-end' },
  dark: { backgroundColor: styleConstants.COLOR_MODAL },
  box: {
    width: '100%',
    maxWidth: layout.maxWidthTabletContainer,
    maxHeight: '100%',
    borderTopLeftRadius: cornerRadius,
    borderTopRightRadius: cornerRadius,
    borderBottomLeftRadius: platform.isTablet ? cornerRadius : 0,
    borderBottomRightRadius: platform.isTablet ? cornerRadius : 0,
    backgroundColor: colors.white,
  },
  content: { paddingTop: 8, paddingBottom: 32, paddingHorizontal: 16 },
  title: { marginVertical: 8, color: colors.deepBlue, fontSize: 20, fontWeight: '500' },
  largeTitle: { fontSize: 28 },
  text: { marginBottom: 16, color: colors.text, fontSize: 16, lineHeight: 21 },
  links: { flexDirection: 'row', justifyContent: 'flex-end', gap: 24 },
  scaleLabels: { flexDirection: 'row', justifyContent: 'space-between', marginTop: 4, marginBottom: 16 },
  scaleLabel: { color: colors.gray500, fontSize: 12 },
  area: {
    height: 150,
    marginBottom: 16,
    padding: 12,
    borderWidth: 1,
    borderColor: colors.gray200,
    borderRadius: cornerRadius,
    color: colors.text900,
    fontSize: 16,
    textAlignVertical: 'top',
  },
  spacer: { position: 'relative' },
});
