/*
 * Shows the scores from `useScoreList` and opens the one that is pressed. While there are no
 * scores, the status selects a loader, an error or a message for the whole page.
 */
import { useCallback } from 'react';
import { translate } from '@/locale';
import { useAppNavigation } from '@/modules/navigation/navigationHooks';
import { Screen } from '@/modules/navigation/screenNames';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { SectionedScoreList } from '@/modules/scoreList/SectionedScoreList';
import { checkConnectionSafely } from '@/system';
import { Loader, LoadingError, PageMessage } from '@/ui';
import { useScoreList } from './useScoreList';

/** The whole catalogue as one list. */
export function BrowseScreen() {
  const navigation = useAppNavigation();
  const { scores, status, refresh, loadMore } = useScoreList();

  const openScore = useCallback(
    (score: ScoreRecord) => {
      if (checkConnectionSafely()) navigation.push(Screen.score, { score });
    },
    [navigation],
  );

  // Once there are scores, they stay on screen during loading and after a failure, so a failed
  // page doesn't wipe the list.
  if (!scores.length) {
    if (status === 'loading') return <Loader isFullScreen />;
    if (status === 'failed') return <LoadingError onRetry={refresh} />;
    return <PageMessage icon="ic_search" title={translate('search.no.results')} text={translate('search.empty')} />;
  }
  // `loadMore` is passed on in the `ready` state alone, so scrolling can't request another page
  // during a load or after a failure.
  return (
    <SectionedScoreList
      scores={scores}
      onItemPress={openScore}
      loadMore={status === 'ready' ? loadMore : undefined}
      onRefresh={refresh}
      refreshing={false}
      isLoading={status === 'loading'}
    />
  );
}
