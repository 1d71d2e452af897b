/*
 * Counts the opening of a score once it has loaded, and measures how long it is viewed. Loading
 * starts a stretch of time; unloading, closing the screen or leaving the app ends it and passes
 * its seconds on. Returning to the app starts a new stretch without counting another opening. The
 * start time in a ref links these steps.
 */
import { useEffect, useEffectEvent, useRef } from 'react';
import { useAppState } from '@/core';
import { getCommonScoresState } from '@/legacy/commonScores';
import { updateRecentlyEvents } from '@/modules/explore/recentlyViewed';
import { navigationStoreChunk } from '@/modules/navigation/navigationStoreChunk';
import { Screen } from '@/modules/navigation/screenNames';
import { getScoreMetaEvent } from '@/modules/score/scoreEvents';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { getCurrentScoreMeta, scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { checkScoreMetaData } from '@/modules/score/scoreThunks';
import { updateSpotlightIndex } from '@/modules/spotlight/updateSpotlightIndex';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { getStoreValue, useActions } from '@/store';

/**
 * An ordinary opening is reported at once. One from a link must first pass the metadata check,
 * unless it is a PDF; if it fails, neither the event nor the spotlight update follows.
 */
function reportRead(score: ScoreRecord, isDeepLink: boolean) {
  const eventParams = getScoreMetaEvent(score, getStoreValue(getCommonScoresState).isOffScores);
  if (!isDeepLink) return reportEvent(AnalyticsEvents.SCORE_READ, eventParams);
  // A PDF has no settings to check.
  if (!score.isPdf && !checkScoreMetaData(getStoreValue(getCurrentScoreMeta))) return;
  reportEvent(AnalyticsEvents.SCORE_READ, { ...eventParams, source: 'deeplink' });
  updateSpotlightIndex([score]);
}

/**
 * Whole seconds, rounded down at each reading: from 10.9 to 12.1 counts as 2.
 */
const getSeconds = () => Math.floor(Date.now() / 1000);

interface ScoreViewerState {
  score: ScoreRecord;
  isOpen: boolean;
  isLoaded: boolean;
  isDeepLink: boolean;
}

/** Records openings and viewing times of a score, and pauses it when the app goes to the background. */
export function useScoreViewerInit({ score, isOpen, isLoaded, isDeepLink }: ScoreViewerState) {
  const { incrementOpenScoreCount, setIsPlaying, setScreens, addScoreView } = useActions({
    ...scoreStoreChunk.actions,
    setScreens: navigationStoreChunk.actions.setScreens,
    addScoreView: updateRecentlyEvents,
  });

  const handleMount = useEffectEvent(() => {
    setScreens(Screen.score);
    if (score.mobile_app_web) reportEvent('Score vl4 error: page view');
  });
  useEffect(() => handleMount(), []);

  // In seconds. 0 means that this screen hasn't shown the loaded score yet.
  const viewStartTime = useRef(0);
  const startViewing = useEffectEvent(() => {
    // Read this before the next line overwrites the start time, or no opening would ever be
    // counted.
    const wasViewed = viewStartTime.current > 0;
    viewStartTime.current = getSeconds();
    if (wasViewed) return;
    incrementOpenScoreCount();
    reportRead(score, isDeepLink);
  });
  const endViewing = () => {
    addScoreView(score, getSeconds() - viewStartTime.current);
    // Restart the clock, because leaving the app can end viewing twice, as 'inactive' and then
    // 'background'. With a start at 100 and calls at 130 and 131, this adds 30 and 1, not 30 and
    // 31.
    viewStartTime.current = getSeconds();
  };
  const handleUnload = useEffectEvent(endViewing);
  useEffect(() => {
    if (!isLoaded) return undefined;
    startViewing();
    return () => handleUnload();
  }, [isLoaded]);

  useAppState(
    (state) => {
      // Score screens further down stay mounted and share the playback state, so only the open one
      // may react.
      if (!isOpen) return;
      if (state === 'inactive') reportEvent(AnalyticsEvents.SCORE_MINIMIZE, { scoreId: score.id });
      if (state === 'active') {
        reportEvent(AnalyticsEvents.SCORE_MAXIMIZE, { scoreId: score.id });
        // Leaves out the time that the app spent in the background.
        if (isLoaded) viewStartTime.current = getSeconds();
        return;
      }
      setIsPlaying(false);
      if (isLoaded) endViewing();
    },
    [score, isOpen, isLoaded],
  );
}
