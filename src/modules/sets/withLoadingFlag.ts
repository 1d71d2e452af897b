import { changeIsLoading } from '@/legacy/users';
import { store } from '@/store';

/** Sets the loading flag while `load` runs. Sets and open sets share it, so the first to finish clears it. */
export async function withLoadingFlag<Result>(load: () => Promise<Result>) {
  store.dispatch(changeIsLoading(true));
  try {
    return await load();
  } finally {
    store.dispatch(changeIsLoading(false));
  }
}
