import { expect, test } from 'vitest';
import type { UserProfileInfo } from '@/records/userInfo';
import { createAppStore } from '@/store';
import {
  changeCurrentUserId,
  type FollowersPage,
  getCurrentUserProfileInfo,
  getSets,
  getSetsFn,
  getUsersState,
  UserReducer,
  writeCurrentProfileInfo,
  writeFollowers,
  writeFollowings,
  writeProfileInfo,
} from './users';

const createStore = () => createAppStore({ storeTree: { users: UserReducer } });
const user = (userId: number) => ({ userId, userName: `User ${userId}` }) as UserProfileInfo;
const followers = (page: number, ...ids: number[]): FollowersPage => ({
  users: ids.map(user),
  page,
  reachedEnd: page > 1,
});

const noFollowers = { users: null, page: 1, reachedEnd: false };

test.each<[string, { type: string }[], object]>([
  [
    'a profile begins with empty lists and moves nobody onto the screen',
    [writeProfileInfo(user(7))],
    { currentUserId: null, users: { 7: { profileInfo: user(7), followers: noFollowers, followings: noFollowers } } },
  ],
  [
    'the profile on screen',
    [writeCurrentProfileInfo(user(7))],
    { currentUserId: 7, users: { 7: { profileInfo: user(7) } } },
  ],
  ['an id as text', [changeCurrentUserId('12')], { currentUserId: 12 }],
  [
    'followers follow each other, repeats too',
    [writeFollowers(followers(1, 1, 2), 7), writeFollowers(followers(2, 2), 7)],
    { users: { 7: { followers: { users: [user(1), user(2), user(2)], page: 2, reachedEnd: true } } } },
  ],
  [
    'page 1 begins anew, an empty one too',
    [writeFollowings(followers(1, 1), 7), writeFollowings(followers(1), 7)],
    { users: { 7: { followings: { users: [], page: 1 }, followers: noFollowers } } },
  ],
])('%s', (_, actions, expected) => {
  const store = createStore();
  actions.forEach((action) => store.dispatch(action));
  expect(getUsersState(store.getState())).toMatchObject(expected);
});

test('what names no user or holds no list changes nothing', () => {
  const store = createStore();
  const before = store.getState();
  store.dispatch(writeFollowers({ ...followers(1), users: null }, 7));
  store.dispatch(writeFollowers(followers(1, 1), 0));
  store.dispatch(writeCurrentProfileInfo(null));
  expect(store.getState()).toBe(before);
});

test('a user without sets has an empty list', () => {
  const state = createStore().getState();
  expect(getSets(state, 7)).toBeUndefined();
  expect(getSetsFn(7)(state)).toEqual({ items: [], info: { pageCount: 0, currentPage: 0, perPage: 0, totalCount: 0 } });
  expect(getCurrentUserProfileInfo(state)).toBeNull();
});
