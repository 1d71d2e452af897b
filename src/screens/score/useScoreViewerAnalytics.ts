import { useEffect, useEffectEvent, useRef } from 'react';
import { getSoundfontEnabledStatus } from '@/legacy/HQSoundFont';
import { experimentalReportEvent } from '@/modules/analytics/eventReporting';
import { getScreenParams } from '@/modules/analytics/screenParams';
import { getScoreMetaEvent } from '@/modules/score/scoreEvents';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { type RootState, useValues } from '@/store';

/** Events for a score that stays open. The delay is in ms after loading. */
const delayedViews: [delay: number, title: string][] = [
  [12_000, AnalyticsEvents.SCORE_DELAY_VIEW],
  [15_000, AnalyticsEvents.SCORE_15S_VIEW],
];

const { getIsPlaying, getCurrentPage, getIsVerticalScroll, getIsKeyboardVisible } = scoreStoreChunk.props;
/** Values to watch. Each has an event for when it rises or is turned on, and one for when it falls or is turned off. */
const changeEvents: [getValue: (state: RootState) => boolean | number, riseEvent: string, fallEvent: string][] = [
  [getCurrentPage, AnalyticsEvents.SCORE_PAGE_NEXT, AnalyticsEvents.SCORE_PAGE_PREVIOUS],
  [getIsVerticalScroll, AnalyticsEvents.SCORE_SCROLLING_VERTICAL_ON, AnalyticsEvents.SCORE_SCROLLING_VERTICAL_OFF],
  [getIsKeyboardVisible, AnalyticsEvents.SCORE_KEYBOARD_SHOW, AnalyticsEvents.SCORE_KEYBOARD_CLOSE],
  [
    getSoundfontEnabledStatus,
    AnalyticsEvents.SCORE_SETTINGS_HQ_TOGGLE_ON,
    AnalyticsEvents.SCORE_SETTINGS_HQ_TOGGLE_OFF,
  ],
];
const watchedGetters = changeEvents.map(([getValue]) => getValue);

interface ScoreViewerState {
  score: ScoreRecord;
  isLoaded: boolean;
}

/** Reports when a score is opened or closed, and when its playback, page or settings change. */
export function useScoreViewerAnalytics({ score, isLoaded }: ScoreViewerState) {
  const getEventParams = () => ({ ...getScoreMetaEvent(score), ...getScreenParams() });

  const reportPlayback = useEffectEvent(() => {
    const eventParams = getEventParams();
    reportEvent(AnalyticsEvents.SCORE_PLAY_START, eventParams);
    return () => reportEvent(AnalyticsEvents.SCORE_PLAY_END, eventParams);
  });
  const [isPlaying] = useValues([getIsPlaying]);
  // Keep this before the effect that reports "Score Close", so that the end of playback is reported first.
  useEffect(() => (isLoaded && isPlaying ? reportPlayback() : undefined), [isLoaded, isPlaying]);

  const reportView = useEffectEvent(() =>
    experimentalReportEvent(AnalyticsEvents.SCORE_VIEW, getScoreMetaEvent(score)),
  );
  const reportClose = useEffectEvent((screenParams: object) =>
    reportEvent(AnalyticsEvents.SCORE_CLOSE, { ...getScoreMetaEvent(score), ...screenParams }),
  );
  useEffect(() => {
    const screenParams = getScreenParams();
    reportView();
    return () => reportClose(screenParams);
  }, []);

  const startViewTimers = useEffectEvent(() => {
    const eventParams = getEventParams();
    return delayedViews.map(([delay, title]) => setTimeout(() => reportEvent(title, eventParams), delay));
  });
  useEffect(() => {
    if (!isLoaded) return undefined;
    const timers = startViewTimers();
    return () => timers.forEach(clearTimeout);
  }, [isLoaded]);

  const watchedValues = useValues(watchedGetters);
  /** Undefined until the score has loaded, because the store may still have the values of the previous score. */
  const lastValues = useRef<typeof watchedValues>(undefined);
  useEffect(() => {
    const previousValues = lastValues.current;
    lastValues.current = isLoaded ? watchedValues : undefined;
    if (!previousValues || !isLoaded) return;
    changeEvents.forEach(([, riseEvent, fallEvent], index) => {
      const [oldValue, value] = [previousValues[index]!, watchedValues[index]!];
      if (value !== oldValue) reportEvent(value > oldValue ? riseEvent : fallEvent, getEventParams());
    });
  });
}
