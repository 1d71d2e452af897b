/*
 * Collects feedback on the pedal in a text field and sends it. The text lives in a stored draft
 * instead of component state, so it survives leaving the screen. Typing writes to the draft, Send
 * passes its text and key to the thunk through useSubmit, and the callback empties it; a send that
 * fails leaves the text in the field.
 */
import { useEffect } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useStoredDraft, useSubmit } from '@/api';
import { platform } from '@/core';
import { translate } from '@/locale';
import { useNavHeader } from '@/modules/navigation/useNavHeader';
import { sendFeedbackThunk } from '@/modules/pedal/pedalFeedback';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { useActions } from '@/store';
import { AppText, colors, Input, layout, layoutHelpers, ThemedButton } from '@/ui';

const { getResponsiveSizeExtended: scaleSize } = layoutHelpers;

/**
 * The id that goes out with the message depends on the platform.
 */
const experiment_id = platform.isIos ? 3190 : 3187;
const infoText =
  "You asked and we listened. This feature is now available in the Vellora app. Currently still in Beta due to the large number of devices out there. We've tested a lot but not all and appreciate your feedback.";

export default function FeedbackPedalScreen() {
  useNavHeader(translate('key_words.feedback'));
  const { draft, key, setDraft } = useStoredDraft('pedal feedback');
  const message = draft.text;
  // Spaces and line breaks alone don't count and leave Send disabled. Only this check trims: "
  // Good " is sent with its spaces.
  const hasMessage = !!message.trim();
  const { sendFeedback } = useActions({ sendFeedback: sendFeedbackThunk });
  // The callback compares the draft with the text of the same closure that was sent. If "Good" was
  // sent and the draft is now "Good pedal", it stays; if it is still "Good", it becomes empty.
  const [send, isSending] = useSubmit(() =>
    sendFeedback({
      feedbackData: { message, experiment_id },
      key,
      // Keep the text if the user has changed it since it was sent.
      callback: () => setDraft((current) => (current.text === message ? { text: '' } : current)),
    }),
  );
  // Runs once per mount, although each typed character renders the screen again.
  useEffect(() => {
    reportEvent(AnalyticsEvents.PROFILE_PEDAL_FEEDBACK_VIEW, { 'quiz_answers.question': 'pedal feedback' });
  }, []);

  return (
    <ScrollView style={styles.screen} contentContainerStyle={styles.content} keyboardShouldPersistTaps="handled">
      <View style={styles.block}>
        <AppText rawText={infoText} oldColor="text900" style={styles.info} />
        <Input
          multiline
          aria-label="Your feedback"
          placeholder="Your feedback"
          value={message}
          onChangeText={(text) => setDraft({ text })}
          style={styles.field}
        />
      </View>
      <View style={styles.send}>
        <ThemedButton
          text="Send"
          scheme={hasMessage ? 'active' : 'disable'}
          disabled={!hasMessage}
          isLoading={isSending}
          onPress={() => send()}
          style={styles.button}
        />
      </View>
    </ScrollView>
  );
}

/**
 * The scaled sizes are computed once, when the module loads, so they don't follow a later change
 * of the window.
 */
const styles = StyleSheet.create({
  screen: { backgroundColor: colors.white },
  content: { width: '100%', maxWidth: layout.maxTabletWidth, alignSelf: 'center', paddingHorizontal: scaleSize(20) },
  block: { minHeight: scaleSize(300) },
  info: { marginVertical: 24, fontSize: scaleSize(16) },
  field: { marginBottom: 20, paddingVertical: scaleSize(12), borderRadius: 6, backgroundColor: colors.grayDisabled },
  send: { width: '22%' },
  button: { backgroundColor: colors.blue600 },
});
