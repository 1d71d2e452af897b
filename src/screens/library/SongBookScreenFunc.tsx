/*
 * Shows the saved scores in the stored order, or a hint if there are none. getSavedScores filters
 * and sorts the scores, and a search text passes them on to searchLibrary, which turns them into
 * sections. Mounting the screen also starts finishPendingSaves, and a refresh of either the list
 * or the hint calls updateSongBook. Sorting and removal go through songbookService, so the
 * component itself holds nothing but the search text.
 */
import { useEffect, useState } from 'react';
import { getSongBookScoresState } from '@/legacy/songBookScores';
import { translate } from '@/locale';
import { actionSheetThunks } from '@/modules/actionSheet/actionSheetThunks';
import { searchLibrary } from '@/modules/library/searchLibrary';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { useCustomNavHeader } from '@/modules/navigation/useNavHeader';
import { songbookService } from '@/modules/score/saved/songbookService';
import { songbookStoreChunk } from '@/modules/score/saved/songbookStoreChunk';
import { finishPendingSaves, updateSongBook } from '@/modules/score/saved/songbookThunks';
import { reportScoreClick } from '@/modules/score/scoreEvents';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { SectionedScoreList } from '@/modules/scoreList/SectionedScoreList';
import { sortScores, type TSortKindEnum, type TSortOrderEnum } from '@/records/scoreSorting';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { createSelector, useActions, useValues } from '@/store';
import { askToConfirm, KeyboardSpacer, ScreenLayoutWrapperElement, useAppSafeArea, useScrollToTopOnChange } from '@/ui';
import { EmptySongBookList } from './EmptySongBookList';
import { SortingSearchBar } from './SortingSearchBar';

function sortSongBook(sortKind: TSortKindEnum, sortType: TSortOrderEnum) {
  reportEvent(AnalyticsEvents.SONG_BOOK_SORT_CHANGE, { value: { sortKind, sortType } });
  songbookService.sortSongBook(sortKind, sortType);
}

async function offerRemoval(score: ScoreRecord) {
  const isConfirmed = await askToConfirm({
    rawTitle: 'This file is corrupted',
    rawMessage: 'Sorry about that. You can delete this file or go back.',
    button: { id: 'delete', style: 'destructive', text: 'score_action_sheet.delete_button' },
  });
  // Without a confirmation the damaged entry stays in the list, and the next tap on it asks again.
  if (isConfirmed) await songbookService.removeFromSongBook(score);
}

/** Opens a score. If its entry is damaged and has no id, offers to delete the entry instead. */
function openScore(score: ScoreRecord) {
  // Reported first, so a tap counts even if the entry turns out to be damaged.
  reportScoreClick(score);
  if (score.id) NavigationService.navigate(Screen.score, { score });
  else void offerRemoval(score);
}

/**
 * The selector keeps its last result, so typing in the search bar doesn't sort the scores again;
 * only new scores or a new order do. filter returns a new array, which protects the one in the
 * store from being reordered.
 */
const getSavedScores = createSelector([songbookStoreChunk.props.getScores, getSongBookScoresState], (scores, sorting) =>
  sortScores(
    scores.filter(({ isOfficial }) => !isOfficial),
    sorting.sortKind,
    sorting.sortType,
  ),
);

/** List of the scores that the user has saved on the device. They open offline. */
export default function SongBookScreenFunc() {
  useCustomNavHeader({
    headerTitle: translate('screens_titles.songbook_screen'),
    isSongBook: true,
    noNotifications: true,
  });

  const [scores, { sortKind, sortType }] = useValues([getSavedScores, getSongBookScoresState]);
  const { showSortPopup, update } = useActions({
    showSortPopup: actionSheetThunks.showScoreSortPopup,
    update: updateSongBook,
  });
  // Runs after mounting and not on later renders. void drops the promise, because an effect may
  // return nothing but a cleanup function.
  useEffect(() => void finishPendingSaves(), []);
  const [searchText, setSearchText] = useState('');
  const listRef = useScrollToTopOnChange([sortKind, sortType, searchText]);
  const { bottom } = useAppSafeArea();
  const rescan = () => void update();

  // This return must stay below the hooks, since React needs the same hooks in the same order on
  // each render. The check of the text keeps the search bar in place if the last score is removed
  // during a search.
  if (!scores.length && !searchText) return <EmptySongBookList onRefresh={rescan} />;

  const listProps = searchText
    ? { sections: searchLibrary({ songBookScores: scores, searchText }, 'songbook') }
    : { scores };
  // refreshing stays false, so the list isn't told how long a rescan takes. New scores simply
  // appear once they are in the store.
  return (
    <ScreenLayoutWrapperElement>
      <SortingSearchBar
        moduleKey="songbook"
        onSearch={setSearchText}
        onSortPress={() => showSortPopup(sortSongBook, 'songBook')}
      />
      <SectionedScoreList
        ref={listRef}
        {...listProps}
        hasSearchFilter={!!searchText}
        onItemPress={openScore}
        onRefresh={rescan}
        refreshing={false}
        containerStyle={{ paddingBottom: bottom }}
      />
      <KeyboardSpacer />
    </ScreenLayoutWrapperElement>
  );
}
