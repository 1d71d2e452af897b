/*
 * Shows the key of the current score and transposes it by semitones. The buttons work with totals,
 * not steps: they take transposeDiff, the distance from the original key, and pass on the distance
 * wanted next. The thunk does the change, and the new key arrives through the store.
 */
import { StyleSheet, View } from 'react-native';
import { translate } from '@/locale';
import { createEventParam } from '@/modules/score/scoreEvents';
import { getCurrentScoreMetaOrDefault } from '@/modules/score/scoreStoreChunk';
import { changeTransposeThunk } from '@/modules/score/transposition';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { useActions, useValues } from '@/store';
import { AppText, IconButton, images, ListSectionHeader, SecondaryButton } from '@/ui';
import { reportScoreEvent } from '../reportScoreEvent';

/** Shows the current key, with buttons to transpose the score. */
export function TranspositionSection() {
  const [{ transpose, transposeDiff }] = useValues([getCurrentScoreMetaOrDefault]);
  const { changeTranspose } = useActions({ changeTranspose: changeTransposeThunk });

  // Expects the total distance from the original key. At -1, the plus button passes 0 and the
  // minus button passes -2; the default button passes 0 from anywhere. No limit is applied here,
  // so at 12 the plus button reports 13 and leaves it to the thunk to turn that down.
  const createTransposeHandler = (semitones: number) => () => {
    reportEvent(AnalyticsEvents.MIXER_CHANGE_TRANSPOSITION, { value: semitones });
    reportScoreEvent(
      AnalyticsEvents.SCORE_TRANSPOSE_SET_CLICK,
      createEventParam('transpose_value', String(semitones), semitones),
    );
    void changeTranspose(semitones);
  };

  // The key is a polite live region, so a screen reader announces the new key after a press,
  // without moving the focus.
  return (
    <>
      <ListSectionHeader title={translate('score.transposition_title')} />
      <View style={styles.row}>
        <AppText aria-live="polite" rawText={transpose} oldColor="text900" style={styles.key} />
        <IconButton
          size="small"
          icon={images.minusMd}
          accessibilityLabel="-1"
          onPress={createTransposeHandler(transposeDiff - 1)}
        />
        <IconButton
          size="small"
          icon={images.plusMd}
          accessibilityLabel="+1"
          onPress={createTransposeHandler(transposeDiff + 1)}
        />
        <SecondaryButton size="small" text={translate('score.default_title')} onPress={createTransposeHandler(0)} />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: 20, paddingVertical: 12 },
  key: { flex: 1, fontSize: 16 },
});
