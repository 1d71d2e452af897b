import { errorMessage, isResponse } from '@/api';
import { abStorage, abStoreChunk, getExperimentsIds, getUnifiedId, wait } from '@/core';
import { sendMessage } from '@/reporting';
import { getStoreValue, store, type Thunk } from '@/store';
import { checkConnection } from '@/system';
import { okay, presentAlert } from '@/ui';
import { abServices, type Variations } from './abServices';

const { actions, props } = abStoreChunk;

/** Stores the id of this installation, unless one is already stored. */
function storeUnifiedId(unifiedId?: string) {
  if (!unifiedId || getUnifiedId()) return;
  abStorage.set('unifiedId', unifiedId);
  store.dispatch(actions.setUnifiedId({ unifiedId }));
}

async function requestUnifiedId() {
  storeUnifiedId((await abServices.getExperiments()).unified_id);
}

const maxAttempts = 10;

/** Retries the request for the installation's id: at once, then after 1 s, 2 s, 4 s and so on. */
const recursivelyRequestUnifiedId =
  (attemptCount: number): Thunk<Promise<void>> =>
  async (dispatch) => {
    if (attemptCount === maxAttempts || getUnifiedId()) return;
    try {
      await checkConnection(false);
      await requestUnifiedId();
    } catch {
      setTimeout(() => void dispatch(recursivelyRequestUnifiedId(attemptCount + 1)), 2 ** attemptCount * 1000);
    }
  };

/** Requests the id of this installation if none is stored. The app waits for the first attempt, but not for retries. */
export const updateUnifiedId = (): Thunk<Promise<void>> => async (dispatch) => {
  try {
    if (!getUnifiedId()) await requestUnifiedId();
  } catch (error) {
    sendMessage('updateUnifiedId', error);
    void dispatch(recursivelyRequestUnifiedId(0));
  } finally {
    dispatch(actions.setIsUnifiedIdLoading(false));
  }
};

const loadTimeout = 3000;

/**
 * Loads the experiments. If that fails, the stored ones stay in use. In mode 0, a running experiment usually keeps its
 * stored variation. Modes 1 and 2 replace it.
 */
export const getExperiments =
  (mode: 0 | 1 | 2): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    const markAsLoaded = () => dispatch(actions.setExperimentsLoaded(true));
    // If experiments are stored, open the app after `loadTimeout` ms, even without a response.
    if (props.getExperiments(getState()).length) void wait(loadTimeout).then(markAsLoaded);
    try {
      const reply = await abServices.getExperiments();
      storeUnifiedId(reply.unified_id);
      dispatch(
        actions.setABData({
          ...reply,
          experiments: { ...(reply.experiments as Variations), ...abServices.rewrittenExperiments },
          ...(mode === 1 && { override_bundle: true }),
          ...(mode === 2 && { override_cache: true }),
        }),
      );
    } catch {
      // The stored experiments stay in use.
    } finally {
      markAsLoaded();
    }
  };

interface Participation {
  ids: number[];
  action: string;
  category: string;
}

/** Reports to the service that the user takes part in these experiments. Skips those that the app hasn't loaded. */
export const registerExperiments =
  (idsOrParticipation: number[] | Participation): Thunk<Promise<void>> =>
  async () => {
    const { ids, action, category } = Array.isArray(idsOrParticipation)
      ? { ids: idsOrParticipation, action: 'register', category: 'AB flow' }
      : idsOrParticipation;
    const experiments = getStoreValue(props.getExperiments).filter(({ id }) => ids.includes(id));
    if (!experiments.length) return;
    const variations = Object.fromEntries(experiments.map(({ id, variation }) => [id, variation]));
    await abServices.registerExperiments(action, category, variations).catch(() => {});
  };

/** Returns the details of an error as a plain object, because a `Response` or an `Error` would be "{}" in JSON. */
const describeFailure = async (error: unknown) =>
  isResponse(error)
    ? { status: error.status, message: await errorMessage(error) }
    : { message: (error as Error).message };

/** Changes the user's variation of the experiment that is selected in the debug menu. */
export const setVariation =
  (variation: number): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    try {
      const { id } = props.getExperiments(getState())[props.getExperimentIndex(getState())]!;
      dispatch(actions.setVariation(variation));
      await abServices.setVariation(id, variation);
      await dispatch(getExperiments(0));
    } catch (error) {
      void presentAlert({ rawMessage: JSON.stringify(await describeFailure(error)), buttons: [okay] });
    }
  };

export const updateSession = (): Thunk<Promise<void>> => async (dispatch, getState) => {
  try {
    const { session } = await abServices.updateSession(getExperimentsIds(getState()));
    dispatch(actions.setSession({ session: { id: session.id, expireDuration: session.expire_duration } }));
  } catch {
    // Keep the old session.
  }
};
