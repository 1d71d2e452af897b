/*
 * Shows the songbook of the store as a list that can be sorted and searched. Each render derives
 * the rows anew: official scores are dropped, the rest is sorted by the order in the store, and
 * the search text then filters them. The text is local state, whereas a new order goes through
 * songbookService. A tapped row either opens the score or, if its entry has no id, leads to
 * offerRemoval.
 */
import { useCallback, useLayoutEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { legacyUtils } from '@/legacy/legacyUtils';
import { sortScores, type TSortKindEnum, type TSortOrderEnum } from '@/legacy/scoreSorting';
import { getSongBookScoresState } from '@/legacy/songBookScores';
import { translate } from '@/locale';
import { actionSheetThunks } from '@/modules/actionSheet/actionSheetThunks';
import { NavHeader } from '@/modules/navigation/NavHeader';
import { NavHeaderSearchBar } from '@/modules/navigation/NavHeaderSearchBar';
import { useAppNavigation } from '@/modules/navigation/navigationHooks';
import { Screen } from '@/modules/navigation/screenNames';
import { getScoreMetaEvent } from '@/modules/score/scoreEvents';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { SectionedScoreList } from '@/modules/scoreList/SectionedScoreList';
import { songbookService } from '@/modules/songbook/songbookService';
import { songbookStoreChunk } from '@/modules/songbook/songbookStoreChunk';
import { updateSongBook } from '@/modules/songbook/songbookThunks';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { useActions, useValues } from '@/store';
import { colors, KeyboardSpacer, layout, ListTitle, presentAlert, useAppSafeArea } from '@/ui';
import { EmptySongBookList } from './EmptySongBookList';

function sort(sortKind: TSortKindEnum, sortType: TSortOrderEnum) {
  reportEvent(AnalyticsEvents.SONG_BOOK_SORT_CHANGE, { value: { sortKind, sortType } });
  songbookService.sortSongBook(sortKind, sortType);
}

async function offerRemoval(score: ScoreRecord) {
  const answer = await presentAlert({
    cancelable: true,
    rawTitle: 'This file is corrupted',
    rawMessage: 'Sorry about that. You can delete this file or go back.',
    buttons: [{ id: 'delete', style: 'destructive', text: 'score_action_sheet.delete_button' }],
  });
  // Only the id of the delete button removes the entry. Whatever else the alert returns, such as
  // after it is dismissed, leaves the songbook unchanged.
  if (answer === 'delete') await songbookService.removeFromSongBook(score);
}

/** The scores that the user keeps on the device. They open without a network. */
export function SongBookScreen() {
  const { push, setOptions } = useAppNavigation();
  // A layout effect runs before the screen is painted, so the header is set before the user can
  // see the screen without it.
  useLayoutEffect(() => {
    const header = () => (
      <NavHeader headerTitle={translate('screens_titles.songbook_screen')} isSongBook noNotifications />
    );
    setOptions({ headerShown: true, header });
  }, [setOptions]);

  const [scores, { sortKind, sortType }] = useValues([songbookStoreChunk.props.getScores, getSongBookScoresState]);
  const { showSortings, update } = useActions({
    showSortings: actionSheetThunks.showScoreSortPopup,
    update: updateSongBook,
  });
  const [searchText, setSearchText] = useState('');
  const saved = scores.filter(({ isOfficial }) => !isOfficial);
  // filter has already made a new array, so sorting can't change the order of the one in the
  // store. With "b", "A (easy)" and an official score, two entries get this far, and the text
  // "easy" leaves one.
  const shown = legacyUtils.searchScores(sortScores(saved, sortKind, sortType), searchText);
  // Official scores don't count, so a songbook that has nothing else is empty. The text is part of
  // the check so that the search bar stays if the last score is deleted during a search. A search
  // without matches then shows the title with a count of 0, and not the hint for an empty
  // songbook.
  const isEmpty = !saved.length && !searchText;
  const { bottom } = useAppSafeArea();

  const open = useCallback(
    (score: ScoreRecord) => {
      // Comes before the check of the id, so a tap on a damaged entry is reported as well.
      reportEvent(AnalyticsEvents.SCORE_CLICK, getScoreMetaEvent(score, score.isOfficial));
      if (score.id) push(Screen.score, { score });
      else void offerRemoval(score);
    },
    [push],
  );

  return (
    <View style={styles.screen}>
      {!isEmpty && (
        <NavHeaderSearchBar
          moduleKey="songbook"
          isFilterWasOpen
          openFilterScreen={() => showSortings(sort, 'songBook')}
          onChangeText={setSearchText}
          clearInputValue={() => setSearchText('')}
        />
      )}
      <SectionedScoreList
        containerStyle={{ paddingBottom: bottom }}
        scores={shown}
        onItemPress={open}
        listHeaderComponent={
          searchText ? (
            <ListTitle text={`${translate('new_search.sources.songbook')} ${shown.length}`} style={styles.title} />
          ) : undefined
        }
        ListEmptyComponent={isEmpty ? <EmptySongBookList /> : null}
        onRefresh={() => void update()}
      />
      <KeyboardSpacer />
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: colors.white },
  title: { marginHorizontal: layout.baseMarginFromEdges, marginBottom: 8 },
});
