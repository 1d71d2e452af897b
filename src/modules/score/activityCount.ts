import { changeActivityScoreCount, getActivityScoreCount } from '@/legacy/profile';
import type { Thunk } from '@/store';

/** Counts an action of the user in the open score, such as playing or transposing it. */
export const incrementActivityScoreCount = (): Thunk<Promise<void>> => async (dispatch, getState) => {
  dispatch(changeActivityScoreCount(getActivityScoreCount(getState()) + 1));
};
