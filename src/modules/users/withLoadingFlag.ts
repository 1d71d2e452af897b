import { changeIsLoading } from '@/legacy/users';
import type { Thunk } from '@/store';

/** All lists of the users slice share one loading flag; the first load to end clears it. */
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
