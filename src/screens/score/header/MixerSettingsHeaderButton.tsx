import { memo, useEffect, useEffectEvent, useRef, useState } from 'react';
import { LayoutAnimation, StyleSheet, View } from 'react-native';
import { useWindowDimensions } from '@/core';
import { translate } from '@/locale';
import { useIsAutogradeAcquisitionExp } from '@/modules/ab/experimentFlags';
import { quizHelpers } from '@/modules/quiz/quizHelpers';
import { useCurrentScore } from '@/modules/score/scoreStoreChunk';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { appEventsEmitter } from '@/system';
import { useAppSafeArea } from '@/ui';
import { playerBarHeight } from '../controls/useCoveredHeight';
import { ScoreOnboardingContainer } from '../onboarding/ScoreOnboardingContainer';
import { reportScoreEvent } from '../reportScoreEvent';
import { useScoreExperiment } from '../useScoreExperiment';
import { HeaderButton } from './HeaderButton';
import { PracticeModeTooltip } from './PracticeModeTooltip';
import { useAutoGradeLogic } from './useAutoGradeLogic';

function usePracticeModeReport(isInteractive: boolean) {
  const isPracticePromoted = useIsAutogradeAcquisitionExp(isInteractive);
  const reportView = useEffectEvent(() => {
    if (isPracticePromoted && isInteractive)
      reportEvent('Score Autograde Show', quizHelpers.getUserInstrumentsFromTour());
  });
  useEffect(() => reportView(), []);
}

function openZoom() {
  reportScoreEvent(AnalyticsEvents.SCORE_ZOOM_CLICK);
  appEventsEmitter.emit('presentScoreZoomSettings');
}

function openSettings(isInteractive: boolean) {
  appEventsEmitter.emit(isInteractive ? 'presentScoreGeneralSettings' : 'presentScorePdfSettings');
  reportScoreEvent(AnalyticsEvents.SCORE_SETTINGS_CLICK);
}

function openMixer() {
  reportScoreEvent(AnalyticsEvents.TEMP_SCORE_MIXER_BUTTON_CLICK);
  appEventsEmitter.emit('presentScoreMixer');
}

function openMetronome() {
  reportScoreEvent(AnalyticsEvents.TEMP_SCORE_METRONOME_BUTTON_CLICK);
  appEventsEmitter.emit('presentScoreMetronomeSettings');
}

/** Total space in px that stays free above and below the tools, besides the safe area. */
const headerSpace = 24;
/** Height of two tools in px. Even in a very low window, there are at least two in a column. */
const minHeight = 96;
/** Height in px of all tools in one column on a phone. */
const fullHeight = 304;
/** Width of a window in px in which the labels fit beside each other if there are two columns. */
const minLabelsWidth = 360;

/** The score's tools in a column, or in several if the window is low. Expanding it shows labels and two more tools. */
export const MixerSettingsHeaderButton = memo(function MixerSettingsHeaderButton({
  size,
}: {
  size: 'medium' | 'large';
}) {
  const [isExpanded, setIsExpanded] = useState(false);
  const isInteractive = !useCurrentScore()?.isPdf;
  const insets = useAppSafeArea({ top: 20 });
  const { isLandscape, isSheetVisible, sheetDefaultHeight } = useScoreExperiment();
  const right = isLandscape ? insets.right : 0;
  const { width, height } = useWindowDimensions();
  // The tools may only cover the playback bar while expanded, and never the details. In landscape, they are beside it.
  const coveredHeight = (isSheetVisible ? sheetDefaultHeight : 0) + (isExpanded || isLandscape ? 0 : playerBarHeight);
  const maxHeight = Math.max(minHeight, height - insets.top - headerSpace - coveredHeight);
  const hasSpaceForLabels = maxHeight >= fullHeight || width >= minLabelsWidth;
  const zoomButtonRef = useRef<View>(null);
  const practiceButtonRef = useRef<View>(null);
  const { onNavigateAutoGradeScreen } = useAutoGradeLogic();
  usePracticeModeReport(isInteractive);

  function toggle() {
    setIsExpanded(!isExpanded);
    LayoutAnimation.configureNext(LayoutAnimation.Presets.easeInEaseOut);
    reportScoreEvent(
      isExpanded
        ? AnalyticsEvents.TEMP_SCORE_EXPAND_CLOSE_BUTTON_CLICK
        : AnalyticsEvents.TEMP_SCORE_EXPAND_BUTTON_CLICK,
    );
  }

  const buttonProps = { isExpanded: isExpanded && hasSpaceForLabels, size };
  return (
    <View style={[styles.column, { right, maxHeight }]}>
      {isInteractive && (
        <>
          <View ref={zoomButtonRef} collapsable={false}>
            <HeaderButton icon="zoomIn" title="Zoom" onPress={openZoom} {...buttonProps} />
          </View>
          <ScoreOnboardingContainer step={1} anchor={zoomButtonRef} />
          <View ref={practiceButtonRef} collapsable={false}>
            <HeaderButton icon="autoGrade" title="Practice Mode" onPress={onNavigateAutoGradeScreen} {...buttonProps} />
          </View>
          <PracticeModeTooltip anchor={practiceButtonRef} />
        </>
      )}
      <HeaderButton icon="settings" title="Settings" onPress={() => openSettings(isInteractive)} {...buttonProps} />
      {isExpanded && (
        <>
          <HeaderButton
            icon="mixerIcon"
            title={translate('screens_titles.mixer_screen')}
            onPress={openMixer}
            {...buttonProps}
          />
          <HeaderButton
            icon="metronome"
            title={translate('key_words.metronome')}
            onPress={openMetronome}
            {...buttonProps}
          />
        </>
      )}
      <HeaderButton
        icon="chevronDownIcon"
        title={translate(isExpanded ? 'actions.close' : 'actions.more')}
        isUpsideDown={isExpanded}
        onPress={toggle}
        {...buttonProps}
      />
    </View>
  );
});

const styles = StyleSheet.create({
  // `wrap-reverse` starts at the right and adds further columns to the left.
  column: { flexWrap: 'wrap-reverse', alignItems: 'flex-start', gap: 8, pointerEvents: 'box-none' },
});
