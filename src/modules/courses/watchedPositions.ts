import { isFinalRefusal } from '@/api';
import { createExtendedStoreChunk, type Thunk } from '@/store';
import { putLessonPosition } from './courseServices';

interface WatchedPosition {
  materialId: number;
  /** In seconds. */
  position: number;
}

/** How far the user is in lessons, while the service doesn't know it. That waits for a network, also over a new start. */
export const watchedPositionsStoreChunk = createExtendedStoreChunk('watchedPositions')({
  owner: 'person',
  initialState: { unsent: [] as WatchedPosition[] },
  persist: ['unsent'],
  actions: {
    keep: (newest: WatchedPosition, { unsent }) => ({
      unsent: [...unsent.filter(({ materialId }) => materialId !== newest.materialId), newest],
    }),
    /** The user may be further by now. */
    forget: (sent: WatchedPosition, { unsent }) => ({
      unsent: unsent.filter(({ materialId, position }) => materialId !== sent.materialId || position !== sent.position),
    }),
  },
});
const { actions, props } = watchedPositionsStoreChunk;

const send =
  (watched: WatchedPosition): Thunk<Promise<boolean>> =>
  async (dispatch) => {
    try {
      await putLessonPosition(watched.materialId, watched.position);
    } catch (error) {
      if (isFinalRefusal(error)) dispatch(actions.forget(watched));
      return false;
    }
    dispatch(actions.forget(watched));
    return true;
  };

/** Answers whether the service has taken it. */
export const sendPosition =
  (watched: WatchedPosition): Thunk<Promise<boolean>> =>
  (dispatch) => {
    dispatch(actions.keep(watched));
    return dispatch(send(watched));
  };

/** Answers whether the service has learnt anything. */
export const sendUnsentPositions = (): Thunk<Promise<boolean>> => async (dispatch, getState) => {
  const outcomes = await Promise.all(props.getUnsent(getState()).map((watched) => dispatch(send(watched))));
  return outcomes.includes(true);
};
