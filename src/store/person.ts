import { useSyncExternalStore } from 'react';
import { forgetPerson, reloadPersistedState, type Thunk } from './actions';
import { getPersistStorageUser, globalStorage, moveGuestValuesTo, setPersistStorageUser } from './persistStorageEngine';

/** How many users have left since the start. What began before the last one left concerns nobody any more. */
let departures = 0;
type Listener = (isElsewhere: boolean) => void;
const listeners = new Set<Listener>();

/**
 * Hears when a user leaves, after the storage has changed and before the store has. `isElsewhere`: they have left in another
 * tab, maybe long ago, and what the device holds by now may be the next one's. Gives back what ends it.
 */
export function onDeparture(hear: Listener) {
  listeners.add(hear);
  return () => void listeners.delete(hear);
}

/** Tells whether the person who was there at the call still is. A guest who signs in stays the same person. */
export function watchPerson() {
  const then = departures;
  return () => then === departures;
}

/** Counts the users who have left, so that what is on screen can start anew with each. */
export const useDepartures = () => useSyncExternalStore(onDeparture, () => departures);

/**
 * The one way from one person to the next, without an id to a guest. Whoever signs in takes along what they had as a
 * guest; of a user who leaves nothing stays but what is stored for them.
 */
export const changePerson =
  (userId?: string | number | null): Thunk =>
  (dispatch) => {
    const next = userId || undefined;
    const last = getPersistStorageUser();
    if (next === last) return;
    if (next && !last) moveGuestValuesTo(next);
    setPersistStorageUser(next);
    const isElsewhere = globalStorage.get('currentUserId') === next;
    if (!isElsewhere) globalStorage.set('currentUserId', next);
    if (last) {
      departures++;
      listeners.forEach((hear) => hear(isElsewhere));
      dispatch(forgetPerson());
    }
    dispatch(reloadPersistedState());
  };
