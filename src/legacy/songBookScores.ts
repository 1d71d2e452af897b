/*
 * Holds the saved scores of the songbook with their sorting and search texts. Each action that
 * changes the list computes a new array from the payload and passes it through
 * `legacyUtils.makeIndexed` before it's stored. Sorting and search are only recorded here; the
 * reducer doesn't reorder or filter the scores by them.
 */
import { legacyUtils } from '@/records/legacyUtils';
import type { TSortKindEnum, TSortOrderEnum } from '@/records/scoreSorting';
import { ActionTypes } from './actionTypes';
import { createLegacyReducer, createSliceSelector } from './legacyReducer';

type SavedScore = { id: number };

export const defaultSongBookState = {
  /** Sort field of the saved scores. Like the order in `sortType`, it's empty until the user chooses one. */
  sortKind: '' as TSortKindEnum | '',
  sortType: '' as TSortOrderEnum | '',
  isLoading: false,
  searchText: '',
  sortText: '',
  lastPageIndex: 0,
  partsCount: 0,
  scores: [] as SavedScore[],
  migrationIsDone: false,
};

/**
 * Compares ids only, so another object for the same score counts as a match.
 */
export const isContainScore = (scores: SavedScore[], { id }: SavedScore) => scores.some((score) => score.id === id);

export const SongBookReducer = createLegacyReducer('user', defaultSongBookState, {
  [ActionTypes.REPLACE_SCORES_OF_SONGBOOK]: ['sortType', 'sortKind'],
  [ActionTypes.UPDATE_SCORES_OF_SONGBOOK]: (_, { scores }: { scores: SavedScore[] }) => ({
    scores: legacyUtils.makeIndexed(scores),
  }),
  // Doesn't look for ids that are already in the list before it joins the two arrays.
  [ActionTypes.APPEND_SCORES]: (state, { scores }: { scores: SavedScore[] }) => ({
    scores: legacyUtils.makeIndexed([...state.scores, ...scores]),
  }),
  // Removing id 2 from 1, 2, 3 leaves 1, 3. Ids that aren't in the list have no effect.
  [ActionTypes.REMOVE_SCORES]: (state, { scores }: { scores: SavedScore[] }) => ({
    scores: legacyUtils.makeIndexed(state.scores.filter((score) => !isContainScore(scores, score))),
  }),
  [ActionTypes.CHANGE_SORT_TEXT_SONGBOOK]: ['sortText'],
  [ActionTypes.CHANGE_SEARCH_TEXT_SONGBOOK]: ['searchText'],
  // One-way: no action of this reducer sets it back to false.
  [ActionTypes.CLOSE_SONG_BOOK_MIGRATION]: () => ({ migrationIsDone: true }),
});

export const changeSongbookSorting = (sortKind: TSortKindEnum, sortType: TSortOrderEnum) =>
  SongBookReducer.action(ActionTypes.REPLACE_SCORES_OF_SONGBOOK, { sortKind, sortType });
export const changeSongbookSearchText = SongBookReducer.createSetter(ActionTypes.CHANGE_SEARCH_TEXT_SONGBOOK);

export const getSongBookScoresState = createSliceSelector('songBookScores', defaultSongBookState);
