import { performGetScoreInfoRequest } from '@/modules/score/scoreServices';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { sendMessage } from '@/reporting';
import { getStoreValue, store } from '@/store';

const { setCurrentScore, setIsCurrentScoreOfficial } = scoreStoreChunk.actions;

/** Has a linked score at hand before its screen opens. Without it the screen loads it. */
export async function setCurrentScoreForDeepLink(scoreId?: string) {
  if (!scoreId) return;
  try {
    const { score } = await performGetScoreInfoRequest(Number(scoreId), 'ONLINE');
    store.dispatch(setIsCurrentScoreOfficial(!!score.publisher));
    // An open score stays the current one until the screen of this one takes its place.
    if (!getStoreValue(scoreStoreChunk.props.getCurrentScore)) store.dispatch(setCurrentScore(score));
  } catch (error) {
    sendMessage('setCurrentScoreForDeepLink', error);
  }
}
