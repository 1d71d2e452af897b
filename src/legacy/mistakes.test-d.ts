import { FavoriteReducer } from './favoriteScores';
import { LibraryReducer } from './library';

/** Nothing here runs: the type check fails when one of these mistakes compiles, or when what is right doesn't. */
export const mistakes = [
  () => LibraryReducer.action('CHANGE_LIBRARY_SEARCH_TEXT', { searchText: 'bach' }),
  // @ts-expect-error a field that the slice lacks
  () => LibraryReducer.action('CHANGE_LIBRARY_SEARCH_TEXT', { serachText: 'bach' }),
  // @ts-expect-error an action that this slice doesn't answer
  () => LibraryReducer.action('CHANGE_SEARCH_TEXT_FAVORITES', { searchText: 'bach' }),
  () => FavoriteReducer.action('CLEAR_FAVORITES_SCORES'),
  // @ts-expect-error a field that the change doesn't read
  () => FavoriteReducer.action('CLEAR_FAVORITES_SCORES', { scoreId: 5 }),
  // @ts-expect-error a field beside those that the change reads
  () => FavoriteReducer.action('REMOVE_SCORE_FROM_FAVORITES', { score: { id: 5 }, socreId: 5 }),
];
