import { apiStoreChunk, setupApi } from '@/api';
import { abStoreChunk, systemStoreChunk } from '@/core';
import { legacyReducers } from '@/legacy/legacyReducers';
import { analyticsStoreChunk } from '@/modules/analytics/analyticsStoreChunk';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { debugStoreChunk } from '@/modules/debug/debugStoreChunk';
import { marketingStoreChunk } from '@/modules/marketing/marketingStoreChunk';
import { navigationStoreChunk } from '@/modules/navigation/navigationStoreChunk';
import { quizStoreChunk } from '@/modules/quiz/quizStoreChunk';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { searchStoreChunk } from '@/modules/search/searchStoreChunk';
import { createStoreChunkManager, getStoreValue, setLegacyReducers, store, type TStoreChunk } from '@/store';

/** For tests: the state that events are built from and the way to the service, as the start of the app sets them up. */
export function prepareApp() {
  const chunks: TStoreChunk[] = [
    authStoreChunk,
    abStoreChunk,
    analyticsStoreChunk,
    apiStoreChunk,
    debugStoreChunk,
    marketingStoreChunk,
    navigationStoreChunk,
    quizStoreChunk,
    scoreStoreChunk,
    systemStoreChunk,
    searchStoreChunk,
  ];
  setLegacyReducers(legacyReducers);
  for (const storeChunk of chunks)
    createStoreChunkManager(store).injectChunk<never>({ storeChunk, treeKey: 'modules' });

  const { getRefreshToken, getToken, getTokenExpiresAt } = authStoreChunk.props;
  setupApi({
    token: {
      get: () => getStoreValue(getToken),
      getExpiresAt: () => getStoreValue(getTokenExpiresAt),
      getRefresh: () => getStoreValue(getRefreshToken),
      set: () => {},
      setRefresh: () => {},
      requestRefresh: async () => {},
    },
    headerParams: [],
  });
}
