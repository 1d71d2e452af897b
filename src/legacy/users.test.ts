/*
 * Dispatches the actions of the users slice on a real store and checks the result through the
 * slice's selectors. Each test builds its own store with just this reducer, so nothing carries
 * over between tests. The table covers successful writes, and the two tests after it cover a null
 * profile and a store without any users.
 */
import { expect, test } from 'vitest';
import type { UserProfileInfo } from '@/records/userInfo';
import { createAppStore } from '@/store';
import {
  changeCurrentUserId,
  getCurrentUserProfileInfo,
  getSets,
  getSetsFn,
  getUsersState,
  UserReducer,
  writeCurrentProfileInfo,
  writeProfileInfo,
} from './users';

const createStore = () => createAppStore({ storeTree: { users: UserReducer } });
const createUser = (userId: number) => ({ userId, userName: `User ${userId}` }) as UserProfileInfo;
test.each<[string, { type: string }[], object]>([
  [
    'storing a profile doesn’t change the current user',
    [writeProfileInfo(createUser(7))],
    { currentUserId: null, users: { 7: { profileInfo: createUser(7) } } },
  ],
  [
    'storing the current profile also changes the current user',
    [writeCurrentProfileInfo(createUser(7))],
    { currentUserId: 7, users: { 7: { profileInfo: createUser(7) } } },
  ],
  ['the id of the current user is converted to a number', [changeCurrentUserId('12')], { currentUserId: 12 }],
])('%s', (_, actions, expected) => {
  const store = createStore();
  actions.forEach((action) => store.dispatch(action));
  // Compares just the listed fields, so the rows can leave out `isLoading` and, in the last one,
  // `users`.
  expect(getUsersState(store.getState())).toMatchObject(expected);
});

test('a missing profile changes nothing', () => {
  const store = createStore();
  const previousState = store.getState();
  store.dispatch(writeCurrentProfileInfo(null));
  // `toBe` requires the same root object, not an equal copy. It would fail if the reducer returned
  // a new object for a null profile.
  expect(store.getState()).toBe(previousState);
});

test('before any user has loaded, getSetsFn returns an empty list and there is no current profile', () => {
  const state = createStore().getState();
  expect(getSets(state, 7)).toBeUndefined();
  expect(getSetsFn(7)(state)).toEqual({ items: [], info: { pageCount: 0, currentPage: 0, perPage: 0, totalCount: 0 } });
  expect(getCurrentUserProfileInfo(state)).toBeNull();
});
