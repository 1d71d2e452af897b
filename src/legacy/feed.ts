/*
 * Keeps the user's feed, which grows page by page, with flags for loading and for further pages.
 * `saveFeed` appends a page, `replaceFeed` swaps the whole list, and `clearFeed` drops it.
 */
import type { RootState } from '@/store';
import type { FeedEntry } from './activity';
import { createLegacyReducer, createSliceSelector } from './legacyReducer';

const initialState = { userFeed: null as FeedEntry[] | null, hasMorePages: false, isLoading: false };
const getSlice = createSliceSelector('feed', initialState);

export const FeedReducer = createLegacyReducer('user', initialState, {
  // `null` means that there is no list, while a saved empty page gives `[]`. `hasMorePages` and
  // `isLoading` keep their values.
  CLEAR_FEED: () => ({ userFeed: null }),
  // Entries aren't compared, so saving the same page twice lists it twice.
  SAVE_FEED: (state, { userFeed }: { userFeed: FeedEntry[] }) => ({
    userFeed: [...(state.userFeed ?? []), ...userFeed],
  }),
  REPLACE_FEED: ['userFeed'],
  CHANGE_HAS_MORE_FEED_PAGES: ['hasMorePages'],
  CHANGE_FEED_LOADING_STATUS: ['isLoading'],
});

export const clearFeed = () => FeedReducer.action('CLEAR_FEED');
export const saveFeed = (userFeed: FeedEntry[]) => FeedReducer.action('SAVE_FEED', { userFeed });
export const replaceFeed = FeedReducer.createSetter('REPLACE_FEED');
export const changeHasMoreFeedPages = FeedReducer.createSetter('CHANGE_HAS_MORE_FEED_PAGES');
export const changeFeedLoadingStatus = FeedReducer.createSetter('CHANGE_FEED_LOADING_STATUS');

export const getFeed = (state: RootState) => getSlice(state).userFeed;
export const getHasMoreFeedPages = (state: RootState) => getSlice(state).hasMorePages;
export const getFeedLoadingStatus = (state: RootState) => Boolean(getSlice(state).isLoading);
