import { changeIsLoading } from '@/legacy/users';
import type { Thunk } from '@/store';

/** Sets the loading flag while `load` runs. All lists of the users slice share it, so the first to finish clears it. */
export const withLoadingFlag =
  <Result>(load: () => Promise<Result>): Thunk<Promise<Result>> =>
  async (dispatch) => {
    dispatch(changeIsLoading(true));
    try {
      return await load();
    } finally {
      dispatch(changeIsLoading(false));
    }
  };
