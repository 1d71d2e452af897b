import { getIsOffline } from '@/core';
import { translate } from '@/locale';
import { getIsExploreLoaded } from '@/modules/explore/exploreSelectors';
import { reloadExplore } from '@/modules/explore/exploreThunks';
import { usePullToRefresh } from '@/modules/scoreList/usePullToRefresh';
import { useActions, useValues } from '@/store';
import { LoadingError, PageMessage } from '@/ui';

/** Tells a search that found nothing from one that couldn't be made. */
export function NewEmptyList() {
  const [isOffline, isAnswered] = useValues([getIsOffline, getIsExploreLoaded]);
  const { onRefresh: retry } = usePullToRefresh(useActions({ reloadExplore }).reloadExplore);
  if (isOffline || !isAnswered) return <LoadingError onRetry={retry} />;
  return <PageMessage icon="ic_search" title={translate('search.no.results')} text={translate('search.empty')} />;
}
