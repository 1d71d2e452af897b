/*
 * Joins the engine's view and the store in both directions. What the engine needs for loading is
 * fixed in one source object on the first render, while the current settings also go down as props
 * on every render. Events come back up: page changes go to the parent and the store, load results
 * to useHandleLoadResult, and an exported PDF is saved, shared or deleted. Whether there is a
 * position separates a return to the score from a first opening, both for where the engine starts
 * and for what happens after loading.
 */
import { useEffect, useRef, useState } from 'react';
import { PixelRatio, StyleSheet, View } from 'react-native';
import { platform, unlink } from '@/core';
import { changeLoopWasTriedStatusAction } from '@/legacy/scoreInfo';
import { showMissingSoundAlert } from '@/modules/score/missingSoundAlert';
import { rzn, RZNView, soundFont as soundFontTypes } from '@/modules/score/rzn';
import { showDownloadFailure } from '@/modules/score/scoreExport';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import {
  getCurrentScoreMetaOrDefault,
  getPlaybackPosition,
  type ScoreMetaEntry,
  scoreStoreChunk,
  type TScrollMode,
} from '@/modules/score/scoreStoreChunk';
import { hqSoundfontPath } from '@/modules/score/soundfontThunks';
import { AnalyticsEvents, sendMessage } from '@/reporting';
import { createSameUserCheck, getStoreValue, useActions, useValues } from '@/store';
import { okay, presentAlert, useAppSafeArea } from '@/ui';
import { useCoveredHeight } from '../controls/useCoveredHeight';
import { reportScoreEvent } from '../reportScoreEvent';
import type { ViewerSource } from '../useFetchScore';
import { saveOrSharePdf } from './saveOrSharePdf';
import { useHandleLoadResult } from './useHandleLoadResult';
import { useIsHQSoundActive } from './useIsHQSoundActive';
import { useRznEvents } from './useRznEvents';

interface Props {
  source: ViewerSource;
  score: ScoreRecord;
  scrollMode: TScrollMode;
  position?: number;
  onMove: (position: number) => void;
  onSingleTap: (x: number, viewWidth: number) => void;
}

const { getIsCursorVisible, getIsLoopEnabled, getIsPlaying } = scoreStoreChunk.props;

function useMargins() {
  // The fixed margins are added to the safe area, so a top inset of 44 gives 60. The bottom stays
  // at 16 whatever the inset is.
  const { top, left, right } = useAppSafeArea();
  return { top: top + 16, bottom: 16, left: left + 20, right: right + 20 };
}

function showSoundfontFailure() {
  sendMessage('onSoundFontLoadFailed', new Error('FAILED_ENABLED_HQ+_SOUNDFONT_RZN'));
  void presentAlert({ rawTitle: 'Error playing HQ+ soundfont', buttons: [okay] });
}

/** Returns the settings that the engine gets with the score, and again after each change. */
function useEngineSettings(meta: ScoreMetaEntry, scrollMode: TScrollMode) {
  // Solo parts take precedence: with soloPartIds [2] and playablePartIds [1, 2, 3], only part 2
  // plays, and an empty solo list falls back to the playable parts. Visible parts don't depend on
  // this. The object is new on each render, so it can't serve as the engine's source itself.
  return {
    fitMode: meta.fitMode,
    scrollMode,
    metronomeVolume: meta.metronomeVolume,
    margins: useMargins(),
    playableParts: meta.soloPartIds.length ? meta.soloPartIds : meta.playablePartIds,
    playbackSpeed: meta.tempo,
    soundFont: { enabled: useIsHQSoundActive(), type: soundFontTypes.tabWithEffect, uri: hqSoundfontPath },
    visibleParts: meta.visiblePartIds,
  };
}

/** Returns handlers that move the cursor to the position of a long press, but not during a pinch. */
function useCursorHandlers() {
  const { setIsCursorVisible } = useActions(scoreStoreChunk.actions);
  // A ref rather than state, because a long press must see the change at once and the view needn't
  // render again for it.
  const isZooming = useRef(false);
  return {
    onZoomStart: () => void (isZooming.current = true),
    onZoomEnd: () => void (isZooming.current = false),
    onGestureLongTap({ nativeEvent: { x, y } }: { nativeEvent: { x: number; y: number } }) {
      if (isZooming.current) return;
      // On iOS, the engine expects physical pixels.
      const ratio = platform.isIos ? PixelRatio.get() : 1;
      // With a pixel ratio of 3, a press at (100, 50) on iOS is sent as (300, 150). On other
      // platforms it stays (100, 50).
      void rzn.sdk.setCursorPosition(x * ratio, y * ratio);
      // The cursor may be hidden at this point, and moving it alone wouldn't show it. The flag
      // comes back to the view as showCursor.
      setIsCursorVisible(true);
    },
  };
}

/** Connects the engine's view to the store: passes the settings to it and handles its events. */
export function RZNContainer({ source, score, scrollMode, position, onMove, onSingleTap }: Props) {
  const [meta, isPlaying, isLoopEnabled, isCursorVisible] = useValues([
    getCurrentScoreMetaOrDefault,
    getIsPlaying,
    getIsLoopEnabled,
    getIsCursorVisible,
  ]);
  const { setCurrentNoteSize, setCurrentPage, setTotalPages, setLoopWasTried } = useActions({
    ...scoreStoreChunk.actions,
    setLoopWasTried: changeLoopWasTriedStatusAction,
  });
  const coveredHeight = useCoveredHeight();
  useRznEvents(score.id);
  // With a position, loading restores the stored volumes and key. Without one, the file's metadata
  // is saved and the playback position goes back to 0, which matches the playbackSecond of 0
  // below.
  const handleLoadResult = useHandleLoadResult(source.uri, position !== undefined);
  const cursorHandlers = useCursorHandlers();
  // React calls createSameUserCheck once, on the first render, and keeps the function that it
  // returns. A check created only when an export ends couldn't notice that the user had changed
  // before.
  const [isSameUser] = useState(createSameUserCheck);

  // The first render's settings go into engineSource and those of every render into the props, so
  // a later change of tempo or visible parts reaches the engine through the props alone.
  const settings = useEngineSettings(meta, scrollMode);
  // Created only once, because a new object would reload the score. Later changes are passed as separate props.
  const [engineSource] = useState(() => ({
    uri: source.uri,
    format: 'VELLORA_ANY',
    configuration: {
      ...settings,
      firstBarIndex: position,
      playbackSecond: position === undefined ? 0 : getStoreValue(getPlaybackPosition(score.id)),
      noteSize: meta.noteSizeState.current,
      practiceMode: false,
      textVisibled: true,
      pageBreaksEnabled: true,
      withAdditionalFonts: true,
    },
  }));

  // Sent once per mount. Its counterpart is the event that useHandleLoadResult sends when the
  // engine has loaded without an error.
  useEffect(() => reportScoreEvent('Dev: start loading RZN'), []);

  return (
    <View style={styles.view}>
      <RZNView
        source={engineSource}
        {...settings}
        {...cursorHandlers}
        play={{ status: isPlaying }}
        showCursor={isCursorVisible}
        coveredHeight={coveredHeight}
        cursorPositionEnabled
        isSetupModeLoop={isLoopEnabled}
        isEnabledLoop={isLoopEnabled}
        isCountIn={meta.isCountdownEnabled}
        isEnabledMetronomeFile={meta.metronomeVolume > 0}
        fitAfterZoom={false}
        onLoaded={({ nativeEvent }) => handleLoadResult(nativeEvent)}
        onChangePage={({ nativeEvent: { total, current, firstBarIndex } }) => {
          // The parent gets a bar index, not the page, because page numbers shift when the note
          // size or the width changes. It is also what firstBarIndex takes when the score is
          // opened again.
          onMove(firstBarIndex);
          setTotalPages(total);
          setCurrentPage(current);
        }}
        onNoteSizeChanged={({ nativeEvent }) => void setCurrentNoteSize(nativeEvent.noteSize)}
        onLoopRegionChanged={() => {
          // The analytics event depends on the loop being on, but the loop counts as tried either
          // way.
          if (isLoopEnabled) reportScoreEvent(AnalyticsEvents.SCORE_SET_LOOP);
          setLoopWasTried(true);
        }}
        onGestureSingleTap={({ nativeEvent: { x, width } }) => onSingleTap(x, width)}
        onSwipeLeft={() => void rzn.sdk.setNextPage()}
        onSwipeRight={() => void rzn.sdk.setPrevPage()}
        onExportPdf={({ nativeEvent: { success, path } }) => {
          // If the user has signed out since, delete the file and don't report a failure.
          if (success) void (isSameUser() ? saveOrSharePdf(path, score.title) : unlink(path));
          else if (isSameUser()) showDownloadFailure();
        }}
        onSoundFontLoadFailed={showSoundfontFailure}
        onSoundMissing={({ nativeEvent }) => showMissingSoundAlert(nativeEvent)}
      />
    </View>
  );
}

const styles = StyleSheet.create({ view: { flex: 1 } });
