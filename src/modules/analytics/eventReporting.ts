import { AppMetrica } from '@platform';
import { addEventToDebugStore } from '@/modules/debug/debugLog';
import { navigationStoreChunk } from '@/modules/navigation/navigationStoreChunk';
import { scoreStoreChunk, TScoreViewerMode } from '@/modules/score/scoreStoreChunk';
import { type RootState, store } from '@/store';
import { screenMetrics } from '@/ui';
import { analyticsChannels } from './collector/channels';
import { addEvent } from './eventBuffer';
import { eventTitlesByChannel, getChannelNames } from './eventChannels';
import { deviceParams, getCommonEventParams, getSearchSessionId } from './eventContext';
import { getIsAnalyticsTestEnabled } from './initAnalytics';
import { getScoreFullScreenAnalytics } from './scoreFullScreen';
import { getScreenParams } from './screenParams';

type EventParams = Record<string, unknown>;

function getScreens({ screen, previousScreen }: EventParams) {
  const screenParams = getScreenParams();
  return { screen: screen ?? screenParams.screen, previous_screen: previousScreen ?? screenParams.previousScreen };
}

/** Returns the names of the current and previous routes. The monetization channel reports them as screen names. */
const getRouteNames = (state: RootState) => ({
  screen: navigationStoreChunk.props.getCurrentScreenName(state),
  previousScreen: navigationStoreChunk.props.getPreviousScreenName(state),
});

function getReadingMode(state: RootState) {
  if (scoreStoreChunk.props.getViewerMode(state) === TScoreViewerMode.practice) return 'practice';
  return screenMetrics.isLandscape() ? 'horizontal' : 'vertical';
}

const toList = (value: unknown) => (Array.isArray(value) ? (value as unknown[]) : []);

/** Returns an event's parameter lists, with the score's reading mode and full-screen mode added. */
const getScoreChannelSpecialParams = (state: RootState, params: EventParams) => ({
  'params.key': ['screen_orientation', ...toList(params['params.key']), 'fullscreen_type'],
  'params.str_value': [
    getReadingMode(state),
    ...toList(params['params.str_value']),
    getScoreFullScreenAnalytics().value,
  ],
  'params.value': [0, ...toList(params['params.value']), 0],
});

function buildRecord(state: RootState, title: string, params: EventParams) {
  const isScoreEvent = eventTitlesByChannel.score_events.has(title);
  const searchSessionId = (isScoreEvent || eventTitlesByChannel.kv_search.has(title)) && getSearchSessionId(state);
  const { screen, previous_screen } = getScreens(params);
  return {
    ...deviceParams,
    ...getCommonEventParams(state),
    ...(searchSessionId && { search_session_id: searchSessionId }),
    previous_screen,
    ...params,
    screen,
    ...(isScoreEvent && getScoreChannelSpecialParams(state, params)),
    event: title,
  };
}

/** Calls a function and ignores its errors, so that a failed report can't break the caller. */
function ignoreErrors(callback: () => void) {
  try {
    callback();
  } catch {
    // The chunks may not be in the store yet.
  }
}

function sendEvent(title: string, params: EventParams) {
  const state = store.getState();
  const record = buildRecord(state, title, params);
  addEventToDebugStore(title, record);
  for (const channelName of getChannelNames(title)) {
    addEvent(title, { ...record, ...(channelName === 'kv_monetization' && getRouteNames(state)), type: channelName });
  }
  AppMetrica.reportEvent(title, record);
}

/** Sends an event to the debug log, the service and AppMetrica. Does nothing without a title. */
export function reportEvent(title?: string, params: EventParams = {}) {
  if (title) ignoreErrors(() => sendEvent(title, params));
}

function sendTestCopy(title: string, params: EventParams) {
  const [channelName] = getChannelNames(title);
  if (!channelName || !getIsAnalyticsTestEnabled()) return;

  const state = store.getState();
  const getChannelParams = () => {
    if (channelName === 'score_events') return getScoreChannelSpecialParams(state, params);
    return channelName === 'kv_monetization' ? getRouteNames(state) : getScreens(params);
  };
  analyticsChannels[channelName].send({ event: `[TEST] ${title}`, params: { ...params, ...getChannelParams() } });
}

/** Reports an event. While the service has the analytics test turned on, also sends a copy through `collector/`. */
export function experimentalReportEvent(title: string, params: EventParams = {}) {
  reportEvent(title, { ...params });
  ignoreErrors(() => sendTestCopy(title, params));
}

/** Returns the scores of a list with their positions, as an event parameter. */
export const getScoresWithOrder = (scores: readonly { idAnalytics?: string | null }[] = []) =>
  scores.map(({ idAnalytics }, index) => ({ score_id: idAnalytics, order: index + 1 }));
