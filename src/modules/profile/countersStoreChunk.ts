import { createExtendedStoreChunk } from '@/store';

/** How many followers, scores, sets and favorites the signed-in user has, as counted by the service. */
const counters = {
  followers_count: 0,
  following_count: 0,
  score_count: 0,
  set_count: 0,
  score_favorite_count: 0,
  course_favorite_count: 0,
  ebook_favorite_count: 0,
};
export type Counters = Partial<typeof counters>;

export const countersStoreChunk = createExtendedStoreChunk('current_user_counters')({
  owner: 'user',
  persist: [],
  initialState: { counters: counters as Counters },
});
