/*
 * Lists the pedal actions with the keys that the store holds for them, and links to the feedback
 * form and the instructions. Pressing a row passes its action name to startAssignment, and the row
 * whose name equals activeAction then shows the prompt. The screen keeps no state of its own: a
 * stored key or a reset comes back through the store and renders the rows again.
 */
import { useCallback, useEffect } from 'react';
import { Image, ScrollView, StyleSheet, View } from 'react-native';
import { translate } from '@/locale';
import { useAppNavigation } from '@/modules/navigation/navigationHooks';
import { Screen } from '@/modules/navigation/screenNames';
import { useCustomNavHeader } from '@/modules/navigation/useNavHeader';
import { pedalActions } from '@/modules/pedal/pedalActions';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { useActions, useValues } from '@/store';
import { AppText, colors, CommonTouchable, images, layout } from '@/ui';
import { Heading } from './Heading';
import { InstructionConnectBlock } from './InstructionConnectBlock';
import { PedalSettingItem } from './PedalSettingItem';
import { useKeyAssignment } from './useKeyAssignment';

/** Assigns actions of the score screen to the keys of a page-turn pedal, which works like a keyboard. */
export default function BluetoothPedalScreen() {
  const { navigate } = useAppNavigation();
  // Looked up by action name. An action without a key gives an empty value, which its row shows as
  // not set.
  const [pedalSettings] = useValues([scoreStoreChunk.props.getPedalSettings]);
  const { reset } = useActions({ reset: scoreStoreChunk.actions.resetPedalSettingsCustom });
  // One name at a time is active, so starting another assignment moves the prompt to that row.
  const { activeAction, startAssignment } = useKeyAssignment();

  // The wrapper drops the press event and the result of the reset. It stays the same function
  // between renders as long as `reset` does.
  const onResetPress = useCallback(() => void reset(), [reset]);
  useCustomNavHeader({ headerTitle: translate('bluetooth_pedal.pedal_title'), onResetPress });
  // The empty dependency list reports one view per mount; without it, each assigned key would
  // count as another view.
  useEffect(() => reportEvent(AnalyticsEvents.PROFILE_PEDAL_SETUP_VIEW), []);

  return (
    <ScrollView style={styles.screen} contentContainerStyle={styles.content}>
      <Heading text="key_words.settings" />
      <View style={styles.rows}>
        {pedalActions.map(({ name, title }) => (
          <PedalSettingItem
            key={name}
            keySetting={name}
            settingTitle={translate(title)}
            isSetupMode={name === activeAction}
            pedalKeyValue={pedalSettings[name]}
            onPressSetupKey={startAssignment}
          />
        ))}
      </View>
      <FeedbackButton onGoToFeedbackScreen={() => navigate(Screen.pedalFeedback)} />
      <InstructionConnectBlock />
    </ScrollView>
  );
}

/**
 * Takes its navigation as a callback, so it needs no hook.
 */
const FeedbackButton = ({ onGoToFeedbackScreen }: { onGoToFeedbackScreen: () => void }) => (
  <CommonTouchable onPress={onGoToFeedbackScreen} style={styles.feedback}>
    <AppText localized="key_words.feedback" oldColor="text900" style={styles.feedbackTitle} />
    <Image source={images.iosArrowRight} style={styles.arrow} />
  </CommonTouchable>
);

const styles = StyleSheet.create({
  screen: { backgroundColor: colors.white },
  content: { width: '100%', maxWidth: layout.maxTabletWidth, alignSelf: 'center', padding: layout.baseMarginFromEdges },
  rows: { marginVertical: 12 },
  feedback: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingVertical: 18,
    borderTopWidth: 1,
    borderBottomWidth: 1,
    borderColor: colors.grayDisabled,
  },
  feedbackTitle: { fontSize: 16 },
  arrow: { width: 20, height: 20 },
});
