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
const user = (userId: number) => ({ userId, userName: `User ${userId}` }) as UserProfileInfo;
test.each<[string, { type: string }[], object]>([
  [
    'a profile moves nobody onto the screen',
    [writeProfileInfo(user(7))],
    { currentUserId: null, users: { 7: { profileInfo: user(7) } } },
  ],
  [
    'the profile on screen',
    [writeCurrentProfileInfo(user(7))],
    { currentUserId: 7, users: { 7: { profileInfo: user(7) } } },
  ],
  ['an id as text', [changeCurrentUserId('12')], { currentUserId: 12 }],
])('%s', (_, actions, expected) => {
  const store = createStore();
  actions.forEach((action) => store.dispatch(action));
  expect(getUsersState(store.getState())).toMatchObject(expected);
});

test('a profile without a user changes nothing', () => {
  const store = createStore();
  const before = store.getState();
  store.dispatch(writeCurrentProfileInfo(null));
  expect(store.getState()).toBe(before);
});

test('a user without sets has an empty list', () => {
  const state = createStore().getState();
  expect(getSets(state, 7)).toBeUndefined();
  expect(getSetsFn(7)(state)).toEqual({ items: [], info: { pageCount: 0, currentPage: 0, perPage: 0, totalCount: 0 } });
  expect(getCurrentUserProfileInfo(state)).toBeNull();
});
