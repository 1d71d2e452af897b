/*
 * Holds the score lists of several screens in one slice: search results for Browse and the
 * library, the personal feed, recently viewed scores, hubs, artists and compositions. Action
 * creators build the actions, the reducer merges the changed fields into the slice, and selectors
 * read them back with fallbacks for what hasn't loaded. Browse and the library change a list and
 * its page counter through separate actions, while the feed, artists and compositions change both
 * together. Deleting a score updates several lists and their counters in one step.
 */
import { addHubNewForYou, type HubInfo, hubNewForYouInfo, type HubListItem, isHubNewForYou } from '@/records/hubs';
import { legacyUtils } from '@/records/legacyUtils';
import { countWholePages, emptyPagedList, type PagedList, withoutItem } from '@/records/pagedList';
import type { VLScore } from '@/records/VLScore';
import { createSelector, type RootState } from '@/store';
import { ActionTypes } from './actionTypes';
import { createLegacyReducer, createSliceSelector } from './legacyReducer';

/**
 * The key is the position in the list as a string, so it changes when an earlier score is removed.
 */
export type IndexedScore = VLScore & { key: string };

/** A score view that hasn't been sent to the service yet. Times are in seconds. */
export interface RecentlyViewedEvent {
  score_id: number;
  time_spent: number;
  date_updated: number;
}

/**
 * The page fields are optional because the initial feed has only an empty `items` array.
 */
interface PersonalScores {
  page?: number;
  pageCount?: number;
  items: VLScore[];
}

interface FilterGroup {
  items: { id: string; segment: string; name: string }[];
  /** Ids of the items, in order. */
  keys: string[];
  /** Names of the items, by id. */
  names: Record<string, string>;
}

/** An artist or a composition, as returned by the service. */
export interface CatalogueInfo {
  name?: string;
  avatar_image?: string | null;
  counters?: { scores?: number; songs?: number };
  /** Compositions, if this is an artist. */
  songs?: { id: number; name: string }[];
  /** Artist, if this is a composition. */
  artist?: { id: number; name: string };
  bio?: string | null;
  websites?: string[];
}

/**
 * Derives the three forms from one map, so that they agree in content and order. For example, {
 * pd: 'Public Domain' } gives the item { id: 'pd', segment: 'pd', name: 'Public Domain' } and the
 * keys ['pd'].
 */
const createFilterGroup = (names: Record<string, string>): FilterGroup => ({
  items: Object.entries(names).map(([id, name]) => ({ id, segment: id, name })),
  keys: Object.keys(names),
  names,
});

/**
 * Selectors also return this object while the slice isn't in the store, so it must not be mutated.
 */
const initialState = {
  searchText: '',
  /** Search text of the last request. Further pages are requested with it, even if `searchText` has changed since. */
  submittedText: '',
  /** Number of loaded pages of `scores`. */
  lastPageIndex: 0,
  parts_min: '' as string | number,
  parts_max: '' as string | number,
  total: null as number | null,
  totalLibrary: null as number | null,
  hubs: [] as HubListItem[],
  personalScores: { items: [] } as PersonalScores,
  recentlyEvents: [] as RecentlyViewedEvent[],
  recentlyScores: [] as VLScore[],
  /** Ids of deleted scores, so that lists outside the store can remove them, too. */
  droppedScores: [] as number[],
  hubInfo: {} as Record<number, HubInfo>,
  hubScores: {} as Record<number, PagedList<VLScore>>,
  scores: [] as IndexedScore[],
  libraryScores: [] as IndexedScore[],
  libraryLastPageIndex: 0,
  instruments: null as string[] | null,
  instrumentation: null as string[] | null,
  genres: null as string[] | null,
  status: null as string[] | null,
  license: null as string[] | null,
  isOffScores: false,
  isLoading: false,
  filters: {
    status: createFilterGroup({ pd: 'Public Domain', original: 'Original' }),
    license: createFilterGroup({
      to_modify_commercially: 'To modify commercially',
      to_use_commercially: 'To use commercially',
      to_share: 'To share',
      to_play: 'For personal use only',
    }),
  } as Record<string, FilterGroup>,
  scrollToTop: null as unknown,
  artistScores: [] as VLScore[],
  /** Next page to request. */
  artistPage: 2,
  artistInfo: {} as CatalogueInfo,
  compositionScores: [] as VLScore[],
  compositionPage: 2,
  compositionInfo: {} as CatalogueInfo,
};
export type CommonScoresState = typeof initialState;

/**
 * A missing `total` and a null one mean different things when a list is replaced.
 */
interface ScoreList {
  scores: VLScore[];
  total?: number | null;
}

/** Returns the new total, which can be null, or the previous one if the action has no `total`. */
const getTotal = (action: ScoreList, previousTotal: number | null) =>
  'total' in action ? (action.total ?? null) : previousTotal;

/**
 * An array names action fields that are copied to the state fields of the same name. A function
 * computes the changed fields from the previous state and the action, and fields that it doesn't
 * return stay as they are.
 */
export const ExploreReducer = createLegacyReducer(
  'user',
  initialState,
  {
    [ActionTypes.CHANGE_LOADING_STATUS_EXPLORE]: ['isLoading'],
    [ActionTypes.CHANGE_SEARCH_TEXT_EXPLORE]: ['searchText'],
    [ActionTypes.CHANGE_ASKED_TEXT_EXPLORE]: ['submittedText'],
    [ActionTypes.CHANGE_INSTRUMENTS_EXPLORE]: ['instruments'],
    [ActionTypes.CHANGE_INSTRUMENTATION_EXPLORE]: ['instrumentation'],
    [ActionTypes.CHANGE_GENRES_EXPLORE]: ['genres'],
    [ActionTypes.CHANGE_STATUS_EXPLORE]: ['status'],
    [ActionTypes.CHANGE_LICENSE_EXPLORE]: ['license'],
    [ActionTypes.CHANGE_OFF_SCORES_EXPLORE]: ['isOffScores'],
    [ActionTypes.SET_SCROLL_TO_TOP]: ['scrollToTop'],
    [ActionTypes.CHANGE_PARTS_COUNT]: ['parts_min', 'parts_max'],
    // Merges by group: a group in the action replaces the whole group of that name, and the others
    // stay, such as the initial status and license.
    [ActionTypes.CHANGE_FILTERS_EXPLORE]: (state, { filters }: Pick<CommonScoresState, 'filters'>) => ({
      filters: { ...state.filters, ...filters },
    }),

    // Replacing or appending scores doesn't touch this counter, so the caller has to dispatch the
    // reset or the increment as well.
    [ActionTypes.RESET_PAGE_INDEX_EXPLORE]: () => ({ lastPageIndex: 0 }),
    [ActionTypes.INCREMENT_PAGE_INDEX_EXPLORE]: ({ lastPageIndex }) => ({ lastPageIndex: lastPageIndex + 1 }),
    // With a previous total of 30, an action without `total` keeps 30, while `total: null` stores
    // null.
    [ActionTypes.REPLACE_SCORES_EXPLORE]: (state, action: ScoreList) => ({
      scores: legacyUtils.makeIndexed(action.scores),
      total: getTotal(action, state.total),
    }),
    // Indexes the joined list, because indexing the new page alone would start its keys at 0
    // again. After scores 1 and 2, score 3 gets the key '2'.
    [ActionTypes.APPEND_SCORES_EXPLORE]: (state, { scores }: ScoreList) => ({
      scores: legacyUtils.makeIndexed([...state.scores, ...scores]),
    }),
    // The library handlers follow the same rules as those of Browse but have their own list, total
    // and counter, so neither search disturbs the other.
    [ActionTypes.RESET_PAGE_INDEX_LIBRARY]: () => ({ libraryLastPageIndex: 0 }),
    [ActionTypes.INCREMENT_PAGE_INDEX_LIBRARY]: (state) => ({ libraryLastPageIndex: state.libraryLastPageIndex + 1 }),
    [ActionTypes.REPLACE_SCORES_LIBRARY]: (state, action: ScoreList) => ({
      libraryScores: legacyUtils.makeIndexed(action.scores),
      totalLibrary: getTotal(action, state.totalLibrary),
    }),
    [ActionTypes.APPEND_SCORES_LIBRARY]: (state, { scores }: ScoreList) => ({
      libraryScores: legacyUtils.makeIndexed([...state.libraryScores, ...scores]),
    }),

    [ActionTypes.CHANGE_HUBS_EXPLORE]: ['hubs'],
    // Infos of other hubs stay. The entry of this hub is replaced, not merged, so `info` has to be
    // complete.
    [ActionTypes.CHANGE_HUB_INFO]: ({ hubInfo }, { hubId, info }: { hubId: number; info: HubInfo }) => ({
      hubInfo: { ...hubInfo, [hubId]: info },
    }),
    // Replaces the hub's list, so a caller that loads a further page has to pass the earlier
    // scores, too.
    [ActionTypes.CHANGE_HUB_SCORES]: (
      { hubScores },
      { hubId, scores }: { hubId: number; scores: PagedList<VLScore> },
    ) => ({ hubScores: { ...hubScores, [hubId]: scores } }),

    // Loaded hub info is kept, with only `subscribed` set to false. Object.entries turns the ids
    // into strings, but lookups by number still work, because object keys are strings anyway.
    [ActionTypes.CHANGE_ACCOUNT_EXPLORE]: ({ hubInfo }) => ({
      personalScores: initialState.personalScores,
      recentlyScores: [],
      hubInfo: Object.fromEntries(Object.entries(hubInfo).map(([id, info]) => [id, { ...info, subscribed: false }])),
    }),
    [ActionTypes.CHANGE_PERSONAL_SCORES]: ['personalScores'],
    // Takes the page fields from the action instead of counting here, unlike the artist list. It
    // also works on the initial feed, whose `items` is an empty array.
    [ActionTypes.CHANGE_PERSONAL_SCORES_MORE]: (
      { personalScores },
      { page, pageCount, moreItems }: { page: number; pageCount: number; moreItems: VLScore[] },
    ) => ({ personalScores: { page, pageCount, items: [...personalScores.items, ...moreItems] } }),
    [ActionTypes.CHANGE_RECENTLY_SCORES]: ['recentlyScores'],
    // Appends in the order of dispatch and doesn't merge repeated views of the same score.
    [ActionTypes.CHANGE_RECENTLY_EVENTS]: (state, { recentlyEvent }: { recentlyEvent: RecentlyViewedEvent }) => ({
      recentlyEvents: [...state.recentlyEvents, recentlyEvent],
    }),
    [ActionTypes.RESET_RECENTLY_EVENTS]: (state, { sentEvents }: { sentEvents: RecentlyViewedEvent[] }) => {
      // Compare by value, because another tab may have stored the queue again.
      const sentValues = new Set(sentEvents.map((event) => JSON.stringify(event)));
      // Equal text needs the same property order as well as the same values. Equal copies of an
      // event are removed together.
      return { recentlyEvents: state.recentlyEvents.filter((event) => !sentValues.has(JSON.stringify(event))) };
    },
    // Returns all changes at once, so that subscribers don't see a shortened list next to a
    // counter that still includes the deleted score.
    [ActionTypes.DROP_SCORE]: (state, { scoreId }: { scoreId: number }) => {
      // A list without the score keeps its content but becomes a new array.
      const removeScore = <Score extends VLScore>(scores: Score[]) => scores.filter(({ id }) => id !== scoreId);
      // The lists are shortened first, because the counters below are derived from what is left.
      // For example, a feed at page 1 with scores 2 and 3 goes back to page 0 when 2 is deleted.
      const scores = removeScore(state.scores);
      const libraryScores = removeScore(state.libraryScores);
      const personalScores = removeScore(state.personalScores.items);
      // The hub's total has to shrink with its list: if it was 30, deleting one of the loaded
      // scores leaves 29.
      const hubEntries = Object.entries(state.hubScores).map(([id, hub]) => [id, withoutItem(hub, scoreId)]);
      // Search results and library scores are indexed again, because filtering leaves gaps:
      // without its middle score, a list with the keys '0', '1' and '2' would keep '0' and '2'.
      return {
        scores: legacyUtils.makeIndexed(scores),
        lastPageIndex: countWholePages(state.lastPageIndex, scores),
        libraryScores: legacyUtils.makeIndexed(libraryScores),
        libraryLastPageIndex: countWholePages(state.libraryLastPageIndex, libraryScores),
        personalScores: {
          ...state.personalScores,
          page: countWholePages(state.personalScores.page, personalScores),
          items: personalScores,
        },
        recentlyScores: removeScore(state.recentlyScores),
        droppedScores: [...state.droppedScores, scoreId],
        hubScores: Object.fromEntries(hubEntries),
      };
    },

    // The given scores count as the first page, so the next one to request is 2, however far the
    // previous artist's list was loaded.
    [ActionTypes.SET_SCORES_ARTIST]: (_, { artistScores }: Pick<CommonScoresState, 'artistScores'>) => ({
      artistScores,
      artistPage: 2,
    }),
    // The first further page moves the counter from 2 to 3. An empty page is counted, too.
    [ActionTypes.LOAD_MORE_SCORES_ARTIST]: (state, { artistScores }: Pick<CommonScoresState, 'artistScores'>) => ({
      artistScores: [...state.artistScores, ...artistScores],
      artistPage: state.artistPage + 1,
    }),
    [ActionTypes.SET_INFO_ARTIST]: ['artistInfo'],
    // Compositions are paged by the same rules as artists, with their own list and counter.
    [ActionTypes.SET_SCORES_COMPOSITION]: (_, { compositionScores }: Pick<CommonScoresState, 'compositionScores'>) => ({
      compositionScores,
      compositionPage: 2,
    }),
    [ActionTypes.LOAD_MORE_SCORES_COMPOSITION]: (
      state,
      { compositionScores }: Pick<CommonScoresState, 'compositionScores'>,
    ) => ({
      compositionScores: [...state.compositionScores, ...compositionScores],
      compositionPage: state.compositionPage + 1,
    }),
    [ActionTypes.SET_INFO_COMPOSITION]: ['compositionInfo'],
    // Resets both lists and counters but leaves `artistInfo` and `compositionInfo` as they are.
    [ActionTypes.CLEAR_SCORES_COMPOSITIONS_ARTIST]: () => ({
      artistScores: [],
      artistPage: 2,
      compositionScores: [],
      compositionPage: 2,
    }),
  },
  { key: 'commonScores', fields: ['recentlyEvents'] },
);

/** Actions that replace or extend the search results of the Browse tab. */
export type BrowseListAction = 'REPLACE_SCORES_EXPLORE' | 'APPEND_SCORES_EXPLORE';
/**
 * A separate type lets a caller be limited to the actions of one list.
 */
export type LibraryListAction = 'REPLACE_SCORES_LIBRARY' | 'APPEND_SCORES_LIBRARY';
/**
 * Sends `total` in any case, so null overwrites the stored total when a list is replaced. The
 * append handlers don't read it.
 */
export const changeScoreList = (type: BrowseListAction | LibraryListAction, scores: VLScore[], total: number | null) =>
  ExploreReducer.action(type, { scores, total });
/**
 * The list type becomes the end of the action type: 'LIBRARY' gives INCREMENT_PAGE_INDEX_LIBRARY.
 * Renaming an action therefore affects this function, too.
 */
export const incrementPageIndex = (listType: 'EXPLORE' | 'LIBRARY') =>
  ExploreReducer.action(`INCREMENT_PAGE_INDEX_${listType}`);
export const resetPageIndex = (listType: 'EXPLORE' | 'LIBRARY') =>
  ExploreReducer.action(`RESET_PAGE_INDEX_${listType}`);
export const changeLoadingStatus = ExploreReducer.createSetter(ActionTypes.CHANGE_LOADING_STATUS_EXPLORE);
export const changeExploreSearchText = ExploreReducer.createSetter(ActionTypes.CHANGE_SEARCH_TEXT_EXPLORE);
export const changeSubmittedSearchText = ExploreReducer.createSetter(ActionTypes.CHANGE_ASKED_TEXT_EXPLORE);

export const changeHubs = ExploreReducer.createSetter(ActionTypes.CHANGE_HUBS_EXPLORE);
export const changeHubInfo = (hubId: number, info: HubInfo) =>
  ExploreReducer.action(ActionTypes.CHANGE_HUB_INFO, { hubId, info });
export const changeHubScores = (hubId: number, scores: PagedList<VLScore>) =>
  ExploreReducer.action(ActionTypes.CHANGE_HUB_SCORES, { hubId, scores });

/**
 * Replaces the feed including its page fields, while addPersonalScores extends the items.
 */
export const changePersonalScores = ExploreReducer.createSetter(ActionTypes.CHANGE_PERSONAL_SCORES);
export const addPersonalScores = (page: number, pageCount: number, moreItems: VLScore[]) =>
  ExploreReducer.action(ActionTypes.CHANGE_PERSONAL_SCORES_MORE, { page, pageCount, moreItems });
export const changeRecentlyViewedScores = ExploreReducer.createSetter(ActionTypes.CHANGE_RECENTLY_SCORES);
/**
 * Queues one view, which stays until deleteUnsentScoreViews gets an event with the same content.
 */
export const addUnsentScoreView = (recentlyEvent: RecentlyViewedEvent) =>
  ExploreReducer.action(ActionTypes.CHANGE_RECENTLY_EVENTS, { recentlyEvent });
/** Removes views from the queue. Views that were recorded meanwhile stay. */
export const deleteUnsentScoreViews = (sentEvents: RecentlyViewedEvent[]) =>
  ExploreReducer.action(ActionTypes.RESET_RECENTLY_EVENTS, { sentEvents });

/** Removes a deleted score from the lists of this slice and, through `droppedScores`, from those of open screens. */
export const removeScoreFromLists = (scoreId: number) => ExploreReducer.action(ActionTypes.DROP_SCORE, { scoreId });

/** Clears the previous user's feed, recently viewed scores and hub subscriptions. */
export const clearPersonalLists = () => ExploreReducer.action(ActionTypes.CHANGE_ACCOUNT_EXPLORE);

export const getCommonScoresState = createSliceSelector('commonScores', initialState);

/** Returns the info of a hub, or null if it hasn't loaded. The new-for-you hub always has the same info. */
export const getHubInfo = (state: RootState, hubId: number) =>
  isHubNewForYou(hubId) ? hubNewForYouInfo : (getCommonScoresState(state).hubInfo[hubId] ?? null);
/**
 * A hub that hasn't loaded gives the shared emptyPagedList, so repeated calls return the same
 * reference and callers need no null check.
 */
export const getHubScores = (state: RootState, hubId: number): PagedList<VLScore> =>
  getCommonScoresState(state).hubScores[hubId] ?? emptyPagedList;
export const getPersonalScores = (state: RootState) => getCommonScoresState(state).personalScores;
/**
 * Ids are in the order of deletion. They are added even if no list of this slice had the score, as
 * another screen may still show it.
 */
export const getRemovedScoreIds = (state: RootState) => getCommonScoresState(state).droppedScores;
export const getRecentlyScores = (state: RootState) => getCommonScoresState(state).recentlyScores;
export const getRecentlyEvents = (state: RootState) => getCommonScoresState(state).recentlyEvents;
/**
 * Depends on `hubs` alone. The result has entries even if no hubs are stored, because
 * addHubNewForYou supplies them.
 */
export const getHubsList = createSelector([(state: RootState) => getCommonScoresState(state).hubs], addHubNewForYou);
