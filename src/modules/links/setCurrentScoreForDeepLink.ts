import { performGetScoreInfoRequest } from '@/modules/score/scoreServices';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { sendMessage } from '@/reporting';
import { getStoreValue, store } from '@/store';

const { setCurrentScore, setIsCurrentScoreOfficial } = scoreStoreChunk.actions;

/** Loads a linked score before its screen opens. If that fails, the screen loads the score itself. */
export async function setCurrentScoreForDeepLink(scoreId?: string) {
  if (!scoreId) return;
  try {
    const { score } = await performGetScoreInfoRequest(Number(scoreId), 'ONLINE');
    store.dispatch(setIsCurrentScoreOfficial(!!score.publisher));
    // Don't replace a score that is still open. The screen of the linked score does that when it opens.
    if (!getStoreValue(scoreStoreChunk.props.getCurrentScore)) store.dispatch(setCurrentScore(score));
  } catch (error) {
    sendMessage('setCurrentScoreForDeepLink', error);
  }
}
