import { changeExploreSearchText, changeScoreList, resetPageIndex } from '@/legacy/commonScores';
import { BROWSE_SEARCH_SORT, changeSortInBrowse } from '@/legacy/filters';
import { readTrackersByList } from '@/modules/explore/listLoading';
import { updateLibraryScores } from '@/modules/explore/scoreSearchThunks';
import { store, type Thunk } from '@/store';

function restartSearch(searchText: string, sortInBrowse: string) {
  // Drop a running search for the previous text.
  readTrackersByList.library.drop();
  store.dispatch(changeScoreList('REPLACE_SCORES_LIBRARY', [], null));
  store.dispatch(resetPageIndex('LIBRARY'));
  store.dispatch(changeExploreSearchText(searchText));
  store.dispatch(changeSortInBrowse(sortInBrowse));
}

/** Searches the catalogue. The Library lists the results last, below the matches from the user's own lists. */
export const search =
  (text: string): Thunk =>
  (dispatch) => {
    restartSearch(text, BROWSE_SEARCH_SORT.RELEVANCE);
    void dispatch(updateLibraryScores('REPLACE_SCORES_LIBRARY'));
  };

export const cancelSearch = (): Thunk => () => restartSearch('', BROWSE_SEARCH_SORT.VIEWS);

export const loadMore = () => updateLibraryScores('APPEND_SCORES_LIBRARY');
