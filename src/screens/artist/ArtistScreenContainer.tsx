/*
 * Shows an artist's card above a list that switches between sheet music and compositions.
 * `useArtistOrSong` supplies the data, the search and the loading functions, and this component
 * maps them to the active segment. The two segments have different sources: scores have a load
 * status and further pages, while compositions arrive with the artist's info. Hence each segment
 * has its own rule for loading and failure.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { getCommonScoresState } from '@/legacy/commonScores';
import { changeActionSheetModalArtist, openActionSheet } from '@/legacy/settings';
import type { SubjectId } from '@/modules/explore/artistServices';
import { useAppNavigation, useAppRoute } from '@/modules/navigation/navigationHooks';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { getScoreMetaEvent } from '@/modules/score/scoreEvents';
import { SectionedScoreList } from '@/modules/scoreList/SectionedScoreList';
import { NavHeaderSearchBar } from '@/modules/search/NavHeaderSearchBar';
import type { VLScore } from '@/records/VLScore';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { getStoreValue } from '@/store';
import { LoadingError, SegmentControl } from '@/ui';
import { ArtistCard } from './ArtistCard';
import { ArtistScreenHeader } from './ArtistScreenHeader';
import { useArtistOrSong } from './useArtistOrSong';

/**
 * The order matters: the component treats index 0 as the scores and any other index as the
 * compositions.
 */
const segments = [
  { title: 'Sheet music', screenName: 'ArtistSheetmusic', event: AnalyticsEvents.ARTIST_SHEETMUSIC_OPEN },
  { title: 'Compositions', screenName: 'ArtistSongs', event: AnalyticsEvents.ARTIST_COMPOSIITION_OPEN },
];
const titles = segments.map(({ title }) => title);

/** Whether to report this screen's events as "official". Depends on the search settings, not on the artist's scores. */
const getIsOfficial = () => getStoreValue(getCommonScoresState).isOffScores;
/**
 * Events get a type only if the setting is on. Otherwise they are sent without parameters, not
 * with another type.
 */
const reportWithType = (eventTitle?: string) =>
  reportEvent(eventTitle, getIsOfficial() ? { type: 'official' } : undefined);

/**
 * Needs no hooks, so it can live outside the component and stay the same function between renders.
 * It reads the setting at the time of the tap.
 */
function openScore(score: VLScore) {
  reportEvent(AnalyticsEvents.SCORE_CLICK, getScoreMetaEvent(score, getIsOfficial()));
  NavigationService.navigate(Screen.score, { score });
}

export default function ArtistScreenContainer() {
  const { artistId: id } = useAppRoute<{ artistId: SubjectId }>();
  const { info, scores, searchStatusView, searchFieldProps, status, loadMore, loadInfo, refresh, retry } =
    useArtistOrSong('artist', id);
  const [activeSegment, setActiveSegment] = useState(0);
  const { navigate, setParams } = useAppNavigation();

  useEffect(() => reportWithType(AnalyticsEvents.ARTIST_OPEN), []);
  // Keeps the route's `customScreenName` in step with the segment, including the first one on
  // mount.
  useEffect(() => setParams({ customScreenName: segments[activeSegment]?.screenName }), [activeSegment, setParams]);

  function showInfo() {
    reportEvent(AnalyticsEvents.ARTIST_INFO_EXPAND);
    // The sheet can be opened before the info has loaded, so it may get an empty object.
    openActionSheet(changeActionSheetModalArtist(info ?? {}));
  }
  // Reports only switches made by the user. The segment shown at first has no event of its own
  // here.
  function changeSegment(index: number) {
    setActiveSegment(index);
    reportWithType(segments[index]?.event);
  }

  // An undefined `info` means that it's still loading, so the compositions need no status of their
  // own. They also get no `loadMore`, because the info contains the whole list that is shown.
  const listProps = activeSegment
    ? { compositions: info?.songs ?? [], isLoading: !info }
    : { scores, isLoading: status === 'loading', loadMore };
  // A failed load leaves `info` as an empty object, so a missing name reveals the failure. With
  // the compositions open, the list then shows the error, and the card gets no `onRetry`, so the
  // error doesn't appear twice. With the scores open and loaded, the card shows it and retries
  // only the info. While `info` is undefined this is true for the compositions as well, but
  // `isLoading` is set then too.
  const hasFailed = activeSegment ? !info?.name : status === 'failed';
  return (
    <>
      <ArtistScreenHeader title="artist" showInfo={showInfo} />
      <NavHeaderSearchBar
        {...searchFieldProps}
        onSearchFocus={() => reportEvent(AnalyticsEvents.ARTIST_SEARCH_BAR_CLICK)}
      />
      <SectionedScoreList
        {...listProps}
        refreshing={status === 'refreshing'}
        onRefresh={refresh}
        onItemPress={openScore}
        onCompositionPress={({ id: compositionId }) => navigate(Screen.songSheetmusic, { compositionId })}
        ListEmptyComponent={hasFailed ? <LoadingError onRetry={retry} /> : activeSegment ? undefined : searchStatusView}
        ListFooterComponent={!activeSegment && scores.length > 0 ? searchStatusView : undefined}
        listHeaderComponent={
          <>
            <ArtistCard info={info} onRetry={hasFailed ? undefined : loadInfo} />
            <View style={styles.segments}>
              <SegmentControl segments={titles} activeIndex={activeSegment} onChange={changeSegment} />
            </View>
          </>
        }
      />
    </>
  );
}

const styles = StyleSheet.create({ segments: { justifyContent: 'center', height: 90, marginHorizontal: 60 } });
