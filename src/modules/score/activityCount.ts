import { changeActivityScoreCount, getActivityScoreCount } from '@/legacy/profile';
import type { Thunk } from '@/store';

/** The user has done one more thing on the open score. */
export const incrementActivityScoreCount = (): Thunk<Promise<void>> => async (dispatch, getState) => {
  dispatch(changeActivityScoreCount(getActivityScoreCount(getState()) + 1));
};
