import { AnalyticsEvents, reportEvent } from '@/reporting';
import type { RootState, Thunk } from '@/store';
import { createEventValue, getScoreMetaEvent } from './scoreEvents';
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

/** Once in a user's life, at the second score: by then they know how it is without. */
const isOfferDue = (state: RootState) =>
  getPlaybackStatus(state) !== TPlaybackStatus.STATE_PLAYING &&
  !getIsKeyboardVisible(state) &&
  !getIsVerticalScroll(state) &&
  !getIsAutoScrollModalShown(state) &&
  getOpenScoreCount(state) === 2;

/** What the play button and the play key do: play or pause, or offer the automatic scrolling instead. */
export const pressPlay = (): Thunk => (dispatch, getState) => {
  const state = getState();
  const isKeyboardVisible = getIsKeyboardVisible(state);
  reportEvent(getIsPlaying(state) ? AnalyticsEvents.SCORE_PLAY_PAUSE : AnalyticsEvents.SCORE_PLAY_CLICK, {
    ...getScoreMetaEvent(getCurrentScore(state)),
    ...createEventValue('is_keyboard_active', String(isKeyboardVisible), Number(isKeyboardVisible)),
  });
  if (!isOfferDue(state)) return dispatch(toggleScorePlay());
  dispatch(setIsAutoScrollModalShown(true));
  dispatch(setIsAutoScrollOfferVisible(true));
};
