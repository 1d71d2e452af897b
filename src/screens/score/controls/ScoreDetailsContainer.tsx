/*
 * Puts together the details sheet, the playback controls and the piano keys at the bottom of the
 * score screen. The experiment settings decide which of them appear and how high the sheet opens.
 * Two shared values link the sheet with the controls above it, so that they can move together.
 * Dragging the sheet down is reported at once, while the layout change that follows it is delayed.
 */
import { memo, useMemo } from 'react';
import { useSharedValue } from 'react-native-reanimated';
import { useDebouncedCallback, useIsLandscape } from '@/core';
import { scoreStoreChunk, useCurrentScore } from '@/modules/score/scoreStoreChunk';
import { AnalyticsEvents } from '@/reporting';
import { useActions } from '@/store';
import { useAppSafeArea } from '@/ui';
import { ScoreDetailsSheet } from '../details/ScoreDetailsSheet';
import { reportScoreEvent } from '../reportScoreEvent';
import { useScoreExperiment } from '../useScoreExperiment';
import { PianoKeyboard } from './PianoKeyboard';
import { ScoreControlsLandscape } from './ScoreControlsLandscape';

/** Delay in ms, so that the layout only changes after the sheet has stopped moving. */
const layoutDelay = 300;

/** Renders the details at the bottom of the screen, and the controls above them. */
export const ScoreDetailsContainer = memo(function ScoreDetailsContainer() {
  const score = useCurrentScore();
  const isLandscape = useIsLandscape();
  const { sheetDefaultHeight, isSheetVisible, controlsType, keyboard } = useScoreExperiment();
  const { bottom } = useAppSafeArea({ bottom: 8 });
  // Both values go to the sheet and to the controls, which read them in an animated style. Their
  // changes therefore don't re-render this component.
  const visibleHeight = useSharedValue(0);
  const scrollOffset = useSharedValue(0);
  const { toggleInCenterPressed } = useActions(scoreStoreChunk.actions);

  const isSheetOpen = isSheetVisible && !!score;
  // An open sheet has the points 0 and its default height and starts at index 1. Without a score,
  // or with the sheet turned off, 0 is the only point and the start index is 0.
  const snapPoints = useMemo(() => (isSheetOpen ? [0, sheetDefaultHeight] : [0]), [isSheetOpen, sheetDefaultHeight]);

  const delayedLayoutChange = useDebouncedCallback(toggleInCenterPressed, layoutDelay);

  // Index 0 means that the details are fully lowered.
  function handleSnap(index: number) {
    if (index === 0) {
      reportScoreEvent(AnalyticsEvents.SCORE_DETAILS_MODAL_DRAG_DOWN);
      delayedLayoutChange.call({ isLandscape });
    } else if (index === snapPoints.length) {
      reportScoreEvent(AnalyticsEvents.SCORE_DETAILS_MODAL_DRAG_UP);
    }
  }

  return (
    <>
      {controlsType.onTopOfBottomSheet.visible && (
        <ScoreControlsLandscape
          defaultHeight={sheetDefaultHeight}
          visibleHeight={visibleHeight}
          scrollOffset={scrollOffset}
          bottom={bottom}
        />
      )}
      {!score?.isPdf && keyboard.place === 'out' && <PianoKeyboard place="outOfSheet" />}
      <ScoreDetailsSheet
        snapPoints={snapPoints}
        initialSnapIndex={snapPoints.length - 1}
        visibleHeight={visibleHeight}
        scrollOffset={scrollOffset}
        onSwitchToSnapPoint={handleSnap}
      />
    </>
  );
});
