import { useEffect, useState } from 'react';
import { changeLibrarySearchText } from '@/legacy/library';
import { getMyScores, getMyScoresSorting, getUserScoresLoadingStatus } from '@/legacy/userScores';
import { translate } from '@/locale';
import { actionSheetThunks } from '@/modules/actionSheet/actionSheetThunks';
import { getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { useNavHeader } from '@/modules/navigation/useNavHeader';
import { SectionedScoreList } from '@/modules/scoreList/SectionedScoreList';
import { usePerScreenSearchTerm } from '@/modules/search/usePerScreenSearchTerm';
import { loadMoreMyScores, setSortingForMyScores, updateMyScores } from '@/modules/uploads/userScoresThunks';
import { TSortKindEnum } from '@/records/scoreSorting';
import { type RootState, useActions, useValues } from '@/store';
import { LoadingError, ScreenLayoutWrapperElement, useScrollToTop } from '@/ui';
import { EmptyMyScoresList } from './EmptyMyScoresList';
import { openScore } from './openScore';
import { SortingSearchBar } from './SortingSearchBar';
import { useSortedScores } from './useSortedScores';

const sortKinds = [TSortKindEnum.DATE_CREATED, TSortKindEnum.DATE_UPDATED, TSortKindEnum.VIEWS];
const shortestSearch = 3;

/** With the default, so that storing that at the first load is no change. */
const getSortKind = (state: RootState) => getMyScoresSorting(state, true)!.kind;
const getSortOrder = (state: RootState) => getMyScoresSorting(state, true)!.order;

/** What was typed last and is long enough to be searched for. */
function useSearchText() {
  const [typed, type] = usePerScreenSearchTerm('uploaded');
  const [text, setText] = useState(typed);
  if (text !== typed && (!typed || typed.length >= shortestSearch)) setText(typed);
  return [text, type] as const;
}

/** The scores that the user has uploaded. The service sorts and searches them. */
export function ScreenMyScores() {
  useNavHeader(translate('screens_titles.my_scores_screen'));
  const [isLoading, kind, order, isAuthorized] = useValues([
    getUserScoresLoadingStatus,
    getSortKind,
    getSortOrder,
    getIsAuthorized,
  ]);
  const { keepText, updateScores, loadMore, sort, showSortPopup } = useActions({
    keepText: changeLibrarySearchText,
    updateScores: updateMyScores,
    loadMore: loadMoreMyScores,
    sort: setSortingForMyScores,
    showSortPopup: actionSheetThunks.showScoreSortPopup,
  });
  const [searchText, search] = useSearchText();
  const list = useScrollToTop([kind, order, searchText]);
  useEffect(() => () => void keepText(''), [keepText]);

  function update() {
    // Another opening of this screen may have searched for something else.
    keepText(searchText);
    return updateScores();
  }
  const { scores, answered, load, hasFailed, pullToRefresh, ...held } = useSortedScores({
    getHeld: getMyScores,
    query: { sort: { kind, order }, searchText },
    update,
  });
  // An erased search has been one until the answer comes: the field stays for whoever types on.
  const isSearching = !!searchText || !!answered?.searchText;

  return (
    <ScreenLayoutWrapperElement>
      {isAuthorized && (scores.length > 0 || isSearching) && (
        <SortingSearchBar
          moduleKey="uploaded"
          onSearch={search}
          onSortPress={() => showSortPopup(sort, 'my', sortKinds)}
        />
      )}
      <SectionedScoreList
        ref={list}
        {...pullToRefresh}
        scores={hasFailed ? [] : scores}
        hasSearchFilter={isSearching}
        isLoading={isLoading || held.isLoading}
        onItemPress={openScore}
        loadMore={() => void loadMore()}
        ListEmptyComponent={
          hasFailed ? <LoadingError onRetry={load} /> : <EmptyMyScoresList isSearching={isSearching} />
        }
      />
    </ScreenLayoutWrapperElement>
  );
}
