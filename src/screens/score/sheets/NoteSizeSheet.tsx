/*
 * Lets the user make the notes smaller or larger, restore the default size and, where the store
 * allows it, keep the original formatting. The size takes a detour: a button asks the engine for
 * it, and this code never writes it to the store. The next step is counted from the size the store
 * holds by then. The fit mode, in contrast, is set in the store directly.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { translate, type TranslationKey } from '@/locale';
import { incrementActivityScoreCount } from '@/modules/score/activityCount';
import { rzn } from '@/modules/score/rzn';
import { createEventParam } from '@/modules/score/scoreEvents';
import {
  DefaultNoteSizeMap,
  getCurrentFitMode,
  getCurrentNoteSizeState,
  scoreStoreChunk,
  TFitMode,
} from '@/modules/score/scoreStoreChunk';
import { AnalyticsEvents } from '@/reporting';
import { useActions, useValues } from '@/store';
import {
  AppIcon,
  AppText,
  brandColors,
  CommonTouchable,
  type IconName,
  layout,
  SwitcherListCell,
  useAppSafeArea,
} from '@/ui';
import { reportScoreEvent } from '../reportScoreEvent';
import { ScoreScreenSheet } from './ScoreScreenSheet';

/**
 * Without shouldReopen, this sheet stays closed when the user returns from another screen.
 */
export const NoteSizeSheet = memo(function NoteSizeSheet() {
  return (
    <ScoreScreenSheet
      openEvent="presentScoreZoomSettings"
      title={translate('score_staff_measure_sheet_title')}
      titleAlign="left"
      content={LocalNoteSizeSheet}
    />
  );
});

const LocalNoteSizeSheet = memo(function LocalNoteSizeSheet() {
  const { reduce, enlarge, reset } = useNoteSizeActions();
  const { bottom } = useAppSafeArea({ bottom: 32 });
  const [isSwitcherShown] = useValues([scoreStoreChunk.props.getShowFitModeSwitcher]);
  return (
    <View style={[styles.content, { paddingBottom: bottom }]}>
      <AppText localized="score_staff_measure_sheet_description" oldColor="gray500" textAlign="left" />
      <View style={styles.row}>
        <Button icon="minusMd" title="base_reduce" onPress={reduce} />
        <Button icon="plusMd" title="base_enlarge" onPress={enlarge} />
      </View>
      <CommonTouchable onPress={reset} style={styles.reset}>
        <AppText localized="base_set_default_size" brandColor="accentBrand" oldFont="f14w500" />
      </CommonTouchable>
      {isSwitcherShown && <FitModeSwitcher />}
    </View>
  );
});

const Button = ({ icon, title, onPress }: { icon: IconName; title: TranslationKey; onPress: () => void }) => (
  <CommonTouchable onPress={onPress} style={styles.button}>
    <AppIcon icon={icon} brandTint="accentBrand" />
    <AppText localized={title} brandColor="accentBrand" oldFont="f14w500" />
  </CommonTouchable>
);

/**
 * The switch is on for ORIGINAL alone. Any other mode shows as off, and turning the switch off
 * selects FIT_SCREEN.
 */
function FitModeSwitcher() {
  const [fitMode] = useValues([getCurrentFitMode]);
  const { setCurrentFitMode } = useActions(scoreStoreChunk.actions);
  return (
    <SwitcherListCell
      title={translate('base_original_formatting')}
      switchValue={fitMode === TFitMode.ORIGINAL}
      onSwitchChange={(isOriginal) => void setCurrentFitMode(isOriginal ? TFitMode.ORIGINAL : TFitMode.FIT_SCREEN)}
    />
  );
}

/** Returns handlers that ask the engine for another size. The engine's report then updates the store. */
function useNoteSizeActions() {
  // The limits and the starting point come from the last render. With a maximum of 60, a press on
  // enlarge at 59 asks for 60, and at 60 it asks for nothing.
  const [{ current, min, max }] = useValues([getCurrentNoteSizeState]);
  const { countActivity } = useActions({ countActivity: incrementActivityScoreCount });

  // Reports the size before the engine has answered, so a refused size is reported too. The
  // promise rejects if the engine fails, which callers have to handle.
  async function setNoteSize(size: number) {
    reportScoreEvent(AnalyticsEvents.SCORE_ZOOM_SET, createEventParam('zoom_value', String(size), size));
    await rzn.sdk.setNoteSize(size);
  }
  // Nothing needs to be rolled back after a failure, because the store still holds the old size.
  // The handler is there to avoid an unhandled rejection.
  const ignoreFailure = () => {};
  return {
    // The press counts as activity even at the limit, where no request is made.
    reduce: () => {
      void countActivity();
      if (current > min) setNoteSize(current - 1).catch(ignoreFailure);
    },
    enlarge: () => {
      void countActivity();
      if (current < max) setNoteSize(current + 1).catch(ignoreFailure);
    },
    // Unlike the steps, a reset counts as activity only after the engine has accepted the size. It
    // uses the default of FIT_SCREEN whatever the current fit mode is, and doesn't compare it with
    // min and max.
    reset: () => void setNoteSize(DefaultNoteSizeMap[TFitMode.FIT_SCREEN]).then(countActivity, ignoreFailure),
  };
}

const styles = StyleSheet.create({
  content: { paddingHorizontal: layout.baseMarginFromEdges },
  row: { flexDirection: 'row', gap: 8, marginTop: 16 },
  button: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 2,
    height: 44,
    borderWidth: 1,
    borderRadius: layout.buttonRadius,
    borderColor: brandColors.formDefault,
  },
  reset: { height: 44, marginTop: 8, alignItems: 'center', justifyContent: 'center' },
});
