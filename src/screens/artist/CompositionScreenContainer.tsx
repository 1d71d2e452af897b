/*
 * Shows a composition's card above its scores, with a search bar that filters them by title. The
 * route supplies the id, and useArtistOrSong supplies the data, the search state and the load
 * functions that are passed on to the list. During a search, loadMore may be undefined, because
 * the search then loads the remaining pages itself.
 */
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { changeActionSheetModalComposition, openActionSheet } from '@/legacy/settings';
import type { SubjectId } from '@/modules/explore/artistServices';
import { useAppRoute } from '@/modules/navigation/navigationHooks';
import { openTappedScore } from '@/modules/scoreList/openTappedScore';
import { SectionedScoreList } from '@/modules/scoreList/SectionedScoreList';
import { NavHeaderSearchBar } from '@/modules/search/NavHeaderSearchBar';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { LoadingError } from '@/ui';
import { ArtistCard } from './ArtistCard';
import { ArtistScreenHeader } from './ArtistScreenHeader';
import { useArtistOrSong } from './useArtistOrSong';

export default function CompositionScreenContainer() {
  const { compositionId: id } = useAppRoute<{ compositionId: SubjectId }>();
  const { info, scores, searchStatusView, searchFieldProps, status, loadMore, loadInfo, refresh, retry } =
    useArtistOrSong('composition', id);
  // The empty dependency list reports one opening per mounted screen, not one per render.
  useEffect(() => reportEvent(AnalyticsEvents.COMPOSITION_OPEN), []);

  // The button works before the info has loaded, so the sheet may get an empty object.
  function showInfo() {
    reportEvent(AnalyticsEvents.COMPOSITION_INFO_EXPAND);
    openActionSheet(changeActionSheetModalComposition(info ?? {}));
  }

  // The search status replaces the list if no score matches, and otherwise follows the rows. After
  // a failed score load the card gets no onRetry, as the list's own retry reloads the info too.
  return (
    <>
      <ArtistScreenHeader title="artists.composition" showInfo={showInfo} />
      <NavHeaderSearchBar
        {...searchFieldProps}
        onSearchFocus={() => reportEvent(AnalyticsEvents.COMPOSITION_SEARCH_BAR_CLICK)}
      />
      <SectionedScoreList
        scores={scores}
        isLoading={status === 'loading'}
        refreshing={status === 'refreshing'}
        onRefresh={refresh}
        loadMore={loadMore}
        onItemPress={openTappedScore}
        ListEmptyComponent={status === 'failed' ? <LoadingError onRetry={retry} /> : searchStatusView}
        ListFooterComponent={scores.length > 0 ? searchStatusView : undefined}
        listHeaderComponent={
          <View style={styles.card}>
            <ArtistCard info={info} onRetry={status === 'failed' ? undefined : loadInfo} />
          </View>
        }
      />
    </>
  );
}

const styles = StyleSheet.create({ card: { paddingBottom: 28 } });
