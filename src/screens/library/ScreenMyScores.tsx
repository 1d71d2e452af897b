import { useEffect } from 'react';
import { useLoad } from '@/api';
import { useDidUpdate } from '@/core';
import {
  getMyScores,
  getMyScoresSorting,
  getUserScoresCurrentPage,
  getUserScoresLoadingStatus,
} from '@/legacy/userScores';
import { translate } from '@/locale';
import { actionSheetThunks } from '@/modules/actionSheet/actionSheetThunks';
import { getIsAuthorized, getUserId } from '@/modules/auth/authStoreChunk';
import { useNavHeader } from '@/modules/navigation/useNavHeader';
import { SectionedScoreList } from '@/modules/scoreList/SectionedScoreList';
import { usePullToRefresh } from '@/modules/scoreList/usePullToRefresh';
import { useScrollToTop } from '@/modules/scoreList/useScrollToTop';
import { loadMoreMyScores, setSortingForMyScores, updateMyScores } from '@/modules/uploads/userScoresThunks';
import { TSortKindEnum } from '@/records/scoreSorting';
import { type RootState, useActions, useValues } from '@/store';
import { LoadingError, ScreenLayoutWrapperElement } from '@/ui';
import { EmptyMyScoresList } from './EmptyMyScoresList';
import { openScore } from './openScore';
import { SortingSearchBar } from './SortingSearchBar';
import { useLibrarySearchText } from './useLibrarySearchText';

const sortKinds = [TSortKindEnum.DATE_CREATED, TSortKindEnum.DATE_UPDATED, TSortKindEnum.VIEWS];
const shortestSearch = 3;

/** With the default, so that storing that at the first load is no change. */
const getSortKind = (state: RootState) => getMyScoresSorting(state, true)?.kind;
const getSortOrder = (state: RootState) => getMyScoresSorting(state, true)?.order;

/** Signed in, but no page of the uploads has come yet. */
const getAreMissing = (state: RootState) => !!getUserId(state) && !getUserScoresCurrentPage('mine', state);

/** The scores that the user has uploaded. The service sorts and searches them. */
export function ScreenMyScores() {
  useNavHeader(translate('screens_titles.my_scores_screen'));
  const [scores, areMissing, isLoading, sortKind, sortOrder, isAuthorized] = useValues([
    getMyScores,
    getAreMissing,
    getUserScoresLoadingStatus,
    getSortKind,
    getSortOrder,
    getIsAuthorized,
  ]);
  const { update, loadMore, sort, showSortPopup } = useActions({
    update: updateMyScores,
    loadMore: loadMoreMyScores,
    sort: setSortingForMyScores,
    showSortPopup: actionSheetThunks.showScoreSortPopup,
  });
  const [searchText, search] = useLibrarySearchText();
  const pullToRefresh = usePullToRefresh(update);
  const list = useScrollToTop([sortKind, sortOrder, searchText]);

  const { load, isLoading: isStarting } = useLoad(update);
  useEffect(load, [sortKind, sortOrder, load]);
  useDidUpdate(() => {
    if (!searchText || searchText.length >= shortestSearch) void update();
  }, [searchText]);

  return (
    <ScreenLayoutWrapperElement>
      {isAuthorized && (scores.length > 0 || !!searchText) && (
        <SortingSearchBar
          moduleKey="uploaded"
          onSearch={search}
          onSortPress={() => showSortPopup(sort, 'my', sortKinds)}
        />
      )}
      <SectionedScoreList
        ref={list}
        {...pullToRefresh}
        scores={scores}
        hasSearchFilter={!!searchText}
        isLoading={isLoading || isStarting}
        onItemPress={openScore}
        loadMore={() => void loadMore()}
        ListEmptyComponent={
          areMissing ? <LoadingError onRetry={load} /> : <EmptyMyScoresList isSearching={!!searchText} />
        }
      />
    </ScreenLayoutWrapperElement>
  );
}
