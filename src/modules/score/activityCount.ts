import { changeActivityScoreCount, getActivityScoreCount } from '@/legacy/profile';
import type { Thunk } from '@/store';

/** Counts one more action of the user in the open score, such as a change of its key. */
export const incrementActivityScoreCount = (): Thunk<Promise<void>> => async (dispatch, getState) => {
  dispatch(changeActivityScoreCount(getActivityScoreCount(getState()) + 1));
};
