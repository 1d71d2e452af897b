import { useEffect, useState } from 'react';
import { useLoad } from '@/api';
import { changeLibrarySearchText } from '@/legacy/library';
import { getMyScoresSorting, getMyUploads, getUserScoresLoadingStatus, isSameQuery } from '@/legacy/userScores';
import { translate } from '@/locale';
import { actionSheetThunks } from '@/modules/actionSheet/actionSheetThunks';
import { getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { useNavHeader } from '@/modules/navigation/useNavHeader';
import { useOwnState } from '@/modules/navigation/useOwnState';
import { SectionedScoreList } from '@/modules/scoreList/SectionedScoreList';
import { usePullToRefresh } from '@/modules/scoreList/usePullToRefresh';
import { useOwnSearchTerm } from '@/modules/search/useOwnSearchTerm';
import { loadMoreMyScores, setSortingForMyScores, updateMyScores } from '@/modules/uploads/userScoresThunks';
import { TSortKindEnum } from '@/records/scoreSorting';
import { getStoreValue, type RootState, useActions, useValues } from '@/store';
import { LoadingError, ScreenLayoutWrapperElement, useScrollToTop } from '@/ui';
import { EmptyMyScoresList } from './EmptyMyScoresList';
import { openScore } from './openScore';
import { SortingSearchBar } from './SortingSearchBar';

const sortKinds = [TSortKindEnum.DATE_CREATED, TSortKindEnum.DATE_UPDATED, TSortKindEnum.VIEWS];
const shortestSearch = 3;

/** With the default, so that storing that at the first load is no change. */
const getSortKind = (state: RootState) => getMyScoresSorting(state, true)!.kind;
const getSortOrder = (state: RootState) => getMyScoresSorting(state, true)!.order;

/** What was typed last and is long enough to be searched for. */
function useSearchText() {
  const [typed, type] = useOwnSearchTerm('uploaded');
  const [text, setText] = useState(typed);
  if (text !== typed && (!typed || typed.length >= shortestSearch)) setText(typed);
  return [text, type] as const;
}

/** The scores that the user has uploaded. The service sorts and searches them. */
export function ScreenMyScores() {
  useNavHeader(translate('screens_titles.my_scores_screen'));
  const [newest, isLoading, sortKind, sortOrder, isAuthorized] = useValues([
    getMyUploads,
    getUserScoresLoadingStatus,
    getSortKind,
    getSortOrder,
    getIsAuthorized,
  ]);
  const { keepText, update, loadMore, sort, showSortPopup } = useActions({
    keepText: changeLibrarySearchText,
    update: updateMyScores,
    loadMore: loadMoreMyScores,
    sort: setSortingForMyScores,
    showSortPopup: actionSheetThunks.showScoreSortPopup,
  });
  const [searchText, search] = useSearchText();
  const list = useScrollToTop([sortKind, sortOrder, searchText]);

  /** Another opening of this screen may have searched for something else, and a new order may fail to come. */
  const isAnswer = (uploads: typeof newest) =>
    isSameQuery({ sort: { kind: sortKind, order: sortOrder }, searchText }, uploads?.query);
  async function ask() {
    keepText(searchText);
    await update();
    return !isAuthorized || isAnswer(getStoreValue(getMyUploads));
  }
  const pullToRefresh = usePullToRefresh(ask);
  const { load, isLoading: isStarting, hasFailed } = useLoad(ask);
  useEffect(load, [sortKind, sortOrder, searchText, load]);
  useEffect(() => () => void keepText(''), [keepText]);
  const shown = useOwnState(isAnswer(newest) ? newest : undefined, { putBack: load, load });
  const held = shown?.scores ?? [];

  return (
    <ScreenLayoutWrapperElement>
      {isAuthorized && (held.length > 0 || !!searchText) && (
        <SortingSearchBar
          moduleKey="uploaded"
          onSearch={search}
          onSortPress={() => showSortPopup(sort, 'my', sortKinds)}
        />
      )}
      <SectionedScoreList
        ref={list}
        {...pullToRefresh}
        scores={hasFailed ? [] : held}
        hasSearchFilter={!!searchText}
        isLoading={isLoading || isStarting}
        onItemPress={openScore}
        loadMore={() => void loadMore()}
        ListEmptyComponent={
          hasFailed ? <LoadingError onRetry={load} /> : <EmptyMyScoresList isSearching={!!searchText} />
        }
      />
    </ScreenLayoutWrapperElement>
  );
}
