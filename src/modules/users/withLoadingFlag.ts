import { changeIsLoading } from '@/legacy/users';
import type { Thunk } from '@/store';

/** Sets the flag that all lists of the users slice share while `load` runs. The first load to end clears it. */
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
