/*
 * Edits the count-in, the metronome's volume and the tempo of the current score. The tab reads all
 * three from the score's meta in the store, and useMetronomeActions supplies the handlers that
 * write them back and report the change. Volume and tempo are stored as fractions, where 1 is
 * 100%, and become percentages just for display and reports. The sliders hand over a value when
 * the user lets go, not during the drag.
 */
import { memo } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { translate } from '@/locale';
import { createEventParam } from '@/modules/score/scoreEvents';
import { getCurrentScoreMetaOrDefault, scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { useActions, useValues } from '@/store';
import { Divider, ListSectionHeader, NativeBottomSheetNativeID, Slider, SwitcherListCell, useAppSafeArea } from '@/ui';
import { reportScoreEvent } from '../reportScoreEvent';
import { ScoreScreenSheet } from './ScoreScreenSheet';

/** Slowest tempo, as a factor of the original one. On the slider, it's 0. */
const minTempo = 0.1;
/**
 * Rounding also removes floating-point noise: 0.29 * 100 is 28.999999999999996, which becomes 29.
 */
const toPercent = (value: number) => Math.round(value * 100);

/** Sheet with the tempo, the metronome's volume and the count-in. */
export const MetronomeSettingsSheet = memo(function MetronomeSettingsSheet() {
  // A label takes the place of a title here, and gives the dialog its accessible name.
  return (
    <ScoreScreenSheet
      openEvent="presentScoreMetronomeSettings"
      label={translate('key_words.metronome')}
      shouldReopen
      content={MetronomeSettingsTab}
    />
  );
});

function MetronomeSettingsTab() {
  const [{ isCountdownEnabled, metronomeVolume, tempo }] = useValues([getCurrentScoreMetaOrDefault]);
  const { changeCountdown, changeVolume, changeTempo } = useMetronomeActions();
  const { bottom } = useAppSafeArea({ bottom: 32 });
  const [volumeTitle, tempoTitle] = [translate('score.volume_title'), translate('settings_razona_screen.tempo_title')];
  // The volume slider uses the stored range of 0 to 1 directly. The tempo slider starts at 0
  // instead of 0.1, so minTempo is subtracted for its value and has to be added again in both the
  // bubble and the handler. A tempo of 1 sits at 0.9 and reads "100%"; position 0.95 stores 1.05,
  // and the end at 1.9 stands for 200%.
  return (
    <ScrollView id={`${NativeBottomSheetNativeID}_metronome`} contentContainerStyle={{ paddingBottom: bottom }}>
      <SwitcherListCell
        title={translate('score.precount_title')}
        switchValue={isCountdownEnabled}
        onSwitchChange={changeCountdown}
      />
      <Divider />
      <ListSectionHeader title={volumeTitle} />
      <View style={styles.slider}>
        <Slider
          aria-label={volumeTitle}
          value={metronomeVolume}
          minimumValue={0}
          maximumValue={1}
          minimumValueLabel="0"
          maximumValueLabel="100"
          bubble={toPercent}
          onSlidingComplete={changeVolume}
        />
      </View>
      <Divider />
      <ListSectionHeader title={tempoTitle} />
      <View style={styles.slider}>
        <Slider
          aria-label={tempoTitle}
          value={tempo - minTempo}
          minimumValue={0}
          maximumValue={1.9}
          minimumValueLabel="10%"
          maximumValueLabel="200%"
          bubble={(value) => `${toPercent(value + minTempo)}%`}
          bubbleWidth={52}
          onSlidingComplete={(value) => changeTempo(value + minTempo)}
        />
      </View>
    </ScrollView>
  );
}

/**
 * Wraps the store's setters with their reports. The handlers expect stored units, so the caller
 * must undo the slider's offset before it calls changeTempo.
 */
function useMetronomeActions() {
  const { setIsCountdownEnabled, setMetronomeVolume, setCurrentTempo } = useActions(scoreStoreChunk.actions);
  return {
    changeCountdown: (isOn: boolean) => {
      // The click is reported before the store changes, and the resulting state after it, so one
      // press gives three reports.
      reportScoreEvent(
        isOn ? AnalyticsEvents.SCORE_METRONOME_PRECOUNT_ON_CLICK : AnalyticsEvents.SCORE_METRONOME_PRECOUNT_OFF_CLICK,
      );
      setIsCountdownEnabled(isOn);
      reportEvent(AnalyticsEvents.MIXER_METRONOM_PRECOUNT_CHANGE, { value: isOn ? 'on' : 'off' });
      reportScoreEvent(
        isOn ? AnalyticsEvents.SCORE_METRONOME_PRECOUNT_ON : AnalyticsEvents.SCORE_METRONOME_PRECOUNT_OFF,
      );
    },
    changeVolume: (volume: number) => {
      reportScoreEvent(AnalyticsEvents.SCORE_METRONOME_SOUND_SET_CLICK);
      setMetronomeVolume(volume);
      // Reports carry whole percentages while the store keeps the fraction: 0.05 is reported as 5.
      reportEvent(AnalyticsEvents.MIXER_METRONOM_VOLUME_CHANGE, { value: toPercent(volume) });
      reportScoreEvent(AnalyticsEvents.SCORE_METRONOME_SOUND_SET);
    },
    changeTempo: (tempo: number) => {
      setCurrentTempo(tempo);
      // The tempo goes out both as text with one decimal and as a percentage: 1.05 gives "1.1" and
      // 105.
      reportScoreEvent(
        AnalyticsEvents.SCORE_TEMPO_SET_CLICK,
        createEventParam('percentages', tempo.toFixed(1), toPercent(tempo)),
      );
      reportEvent(AnalyticsEvents.MIXER_CHANGE_TEMPO, { value: toPercent(tempo) });
      reportScoreEvent(AnalyticsEvents.SCORE_SPEED_CHANGE);
    },
  };
}

const styles = StyleSheet.create({ slider: { paddingHorizontal: 30, marginVertical: 16 } });
