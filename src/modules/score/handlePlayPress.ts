import { AnalyticsEvents, reportEvent } from '@/reporting';
import { type RootState, store } from '@/store';
import { createEventParam, getScoreMetaEvent } from './scoreEvents';
import { scoreStoreChunk, TPlaybackStatus } from './scoreStoreChunk';
import { toggleScorePlay } from './scoreThunks';

const {
  getCurrentScore,
  getIsAutoScrollModalShown,
  getIsKeyboardVisible,
  getIsPlaying,
  getIsVerticalScroll,
  getOpenScoreCount,
  getPlaybackStatus,
} = scoreStoreChunk.props;
const { setIsAutoScrollModalShown, setIsAutoScrollOfferVisible } = scoreStoreChunk.actions;

/** Whether to offer auto-scroll: at most once per user, in their second score, when they know reading without it. */
const shouldOfferAutoScroll = (state: RootState) =>
  getPlaybackStatus(state) !== TPlaybackStatus.STATE_PLAYING &&
  !getIsKeyboardVisible(state) &&
  !getIsVerticalScroll(state) &&
  !getIsAutoScrollModalShown(state) &&
  getOpenScoreCount(state) === 2;

/** Handles the play button and a pedal's play key: plays or pauses, or offers auto-scroll instead. */
export function handlePlayPress() {
  const state = store.getState();
  const isKeyboardVisible = getIsKeyboardVisible(state);
  reportEvent(getIsPlaying(state) ? AnalyticsEvents.SCORE_PLAY_PAUSE : AnalyticsEvents.SCORE_PLAY_CLICK, {
    ...getScoreMetaEvent(getCurrentScore(state)),
    ...createEventParam('is_keyboard_active', String(isKeyboardVisible), Number(isKeyboardVisible)),
  });
  if (!shouldOfferAutoScroll(state)) return store.dispatch(toggleScorePlay());
  store.dispatch(setIsAutoScrollModalShown(true));
  store.dispatch(setIsAutoScrollOfferVisible(true));
}
