import { useSyncExternalStore } from 'react';
import { forgetPerson, reloadPersistedState, type Thunk } from './actions';
import { getPersistStorageUser, globalStorage, moveGuestValuesTo, setPersistStorageUser } from './persistStorageEngine';

/** How many users have left since the start. What began before the last one left concerns nobody any more. */
let departures = 0;
const listeners = new Set<() => void>();

/** Hears when a user leaves, after the storage has changed and before the store has. Gives back what ends it. */
export function onDeparture(hear: () => void) {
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
    if (globalStorage.get('currentUserId') !== next) globalStorage.set('currentUserId', next);
    if (last) {
      departures++;
      listeners.forEach((hear) => hear());
      dispatch(forgetPerson());
    }
    dispatch(reloadPersistedState());
  };
