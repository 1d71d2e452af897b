import { useEffect, useMemo } from 'react';
import { translate } from '@/locale';
import { AutogradeState, autogradeStoreChunk } from '@/modules/autograde/autogradeStoreChunk';
import { completeCalibration, resetUnfinishedCalibration } from '@/modules/autograde/calibration';
import {
  cancelTake,
  handleAssessmentFailure,
  handleMicrophoneLoss,
  onAutogradeAssessmentDone,
} from '@/modules/autograde/takeThunks';
import type { PedalSettings } from '@/modules/pedal/pedalActions';
import { usePedalListener } from '@/modules/pedal/usePedalListener';
import { showMissingSoundAlert } from '@/modules/score/missingSoundAlert';
import { rzn, RZNView } from '@/modules/score/rzn';
import { TScrollMode } from '@/modules/score/scoreSettings';
import { getStoreValue, useActions, useValues } from '@/store';
import { showAlertNotification } from '@/ui';
import { useRznSubscriptions } from './useRznSubscriptions';

const { actions, props } = autogradeStoreChunk;

const singleLineLayout = { scrollMode: TScrollMode.HORIZONTAL, margins: { left: 16, right: 16 } };

/** The only pedal actions in practice mode. To play the score or record a take, the user taps a button. */
const allowedPedalActions: PedalSettings[] = ['nextPage', 'prevPage'];

const createSource = (uri: string, partIndex: number) => ({
  uri,
  format: 'VELLORA_ANY',
  configuration: {
    ...singleLineLayout,
    textVisibled: true,
    pageBreaksEnabled: true,
    noteSize: getStoreValue(props.getNoteSizeState).current,
    metronomeVolume: 1,
    playbackSpeed: 1,
    visibleParts: [partIndex],
    playableParts: [partIndex],
    withAdditionalFonts: true,
    loadScoreToZeq: true,
  },
});

interface Props {
  uri: string;
  /** Called if the score can't be loaded. */
  onFailure: () => void;
}

/**
 * Shows the chosen part in a single line. During a take, only the metronome plays. During the review of a take, the
 * recording replaces the sound of the part.
 */
export function AutogradeScoreView({ uri, onFailure }: Props) {
  const [isLoaded, state, activePartIndex, recordPath, playbackSpeed, isCropped, selectedRange] = useValues([
    props.getIsLoaded,
    props.getState,
    props.getActivePart,
    props.getRecordPath,
    props.getPlaybackSpeed,
    props.getIsRangeSelectionEnabled,
    props.getSelectedRange,
  ]);
  const boundActions = useActions({ ...actions, onAutogradeAssessmentDone });
  useRznSubscriptions();
  usePedalListener(allowedPedalActions);
  // Memoized, because a new object would reload the score.
  const source = useMemo(() => createSource(uri, activePartIndex), [uri, activePartIndex]);
  // Cancel an unfinished take or calibration on unmount, because neither can continue without this view.
  useEffect(
    () => () => {
      cancelTake();
      resetUnfinishedCalibration();
    },
    [],
  );

  const isTakeActive = state === AutogradeState.Preparing || state === AutogradeState.Recording;
  return (
    <RZNView
      source={source}
      {...singleLineLayout}
      {...(isLoaded && { playbackSpeed, isCountIn: isTakeActive, countdownFactor: 2 })}
      soundFont={{ enabled: false }}
      backingTrack={{
        enabled: !!recordPath && state === AutogradeState.Reviewing,
        data: [{ trackIndex: activePartIndex, uri: recordPath ?? '' }],
      }}
      isEnabledMetronomeFile={isTakeActive}
      playableParts={isTakeActive ? [] : [activePartIndex]}
      isEnabledRangeSelection={isCropped}
      isActiveRangeSelection={isCropped}
      rangeSelectionRegion={isCropped ? selectedRange : undefined}
      onLoaded={({ nativeEvent }) => {
        if (nativeEvent.status === 0) {
          void boundActions.loadMeta(nativeEvent.meta);
          // If another screen was open in between, the engine starts at 0 again.
          const position = getStoreValue(props.getPlaybackPosition);
          if (position) void rzn.sdk.setCurrentSecond(position);
          return;
        }
        showAlertNotification({ text: translate('alertNotifications.tooManyRequests') });
        onFailure();
      }}
      onSoundMissing={({ nativeEvent }) => showMissingSoundAlert(nativeEvent)}
      onZeqAssessmentDone={({ nativeEvent }) => void boundActions.onAutogradeAssessmentDone(nativeEvent)}
      onZeqAssessmentFailed={({ nativeEvent }) => handleAssessmentFailure(nativeEvent.error)}
      onZeqCalibrationDone={({ nativeEvent }) => completeCalibration(nativeEvent.latency)}
      onZeqMicrophoneLost={handleMicrophoneLoss}
      onRangeSelectionRegionChanged={({ nativeEvent: { startMeasureIdx, endMeasureIdx, startSec, endSec } }) =>
        void boundActions.setSelectedRange({ startIndex: startMeasureIdx, endIndex: endMeasureIdx, startSec, endSec })
      }
      onRangeSelectionEnabledChanged={({ nativeEvent }) =>
        void boundActions.setIsRangeSelectionEnabled(nativeEvent.enabled)
      }
      onNoteSizeChanged={({ nativeEvent }) => void boundActions.setNoteSize(nativeEvent.noteSize)}
      onGestureSingleTap={() => void boundActions.toggleFullscreen()}
    />
  );
}
