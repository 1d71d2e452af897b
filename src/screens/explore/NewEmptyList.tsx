import { getIsOffline } from '@/core';
import { translate } from '@/locale';
import { getIsExploreLoaded } from '@/modules/explore/exploreSelectors';
import { reloadExplore } from '@/modules/explore/exploreThunks';
import { usePullToRefresh } from '@/modules/scoreList/usePullToRefresh';
import { useValues } from '@/store';
import { LoadingError, PageMessage } from '@/ui';

/** Shown instead of an empty list. Says whether nothing was found or the search has failed. */
export function NewEmptyList() {
  const [isOffline, isLoaded] = useValues([getIsOffline, getIsExploreLoaded]);
  const { onRefresh: retry } = usePullToRefresh(reloadExplore);
  if (isOffline || !isLoaded) return <LoadingError onRetry={retry} />;
  return <PageMessage icon="ic_search" title={translate('search.no.results')} text={translate('search.empty')} />;
}
