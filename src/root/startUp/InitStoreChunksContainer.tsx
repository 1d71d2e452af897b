import type { PropsWithChildren } from 'react';
import { useLoadApiStoreChunk } from '@/api';
import { useLoadAbStoreChunk, useLoadSystemStoreChunk } from '@/core';
import { useLoadLocaleStoreChunk } from '@/locale';
import { useLoadAnalyticsStoreChunk } from '@/modules/analytics/analyticsStoreChunk';
import { useLoadAuthStoreChunk } from '@/modules/auth/authStoreChunk';
import { useLoadDebugStore } from '@/modules/debug/debugStoreChunk';
import { useLoadEbooksStoreChunk } from '@/modules/ebooks/ebooksStoreChunk';
import { useLoadMarketingStoreChunk } from '@/modules/marketing/marketingStoreChunk';
import { useLoadNavigationStoreChunk } from '@/modules/navigation/navigationStoreChunk';
import { countersStoreChunk } from '@/modules/profile/countersStoreChunk';
import { useLoadProfileStoreChunk } from '@/modules/profile/profileStoreChunk';
import { useLoadQuizStoreChunk } from '@/modules/quiz/quizStoreChunk';
import { useLoadReviewAppStoreChunk } from '@/modules/reviewApp/reviewAppStoreChunk';
import { useLoadScoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { useLoadSearchStoreChunk } from '@/modules/search/searchStoreChunk';
import { useLoadSongbookStoreChunk } from '@/modules/songbook/songbookStoreChunk';
import { useInjectStoreChunk } from '@/store';

/** The state that every screen counts on is there before the first one. */
export function InitStoreChunksContainer({ children }: PropsWithChildren) {
  useLoadAuthStoreChunk();
  useLoadAbStoreChunk();
  useLoadAnalyticsStoreChunk();
  useLoadApiStoreChunk();
  useLoadDebugStore();
  useLoadLocaleStoreChunk();
  useLoadMarketingStoreChunk();
  useLoadNavigationStoreChunk();
  useLoadProfileStoreChunk();
  useLoadScoreStoreChunk();
  useLoadSongbookStoreChunk();
  useLoadSystemStoreChunk();
  useLoadSearchStoreChunk();
  useLoadReviewAppStoreChunk();
  useLoadEbooksStoreChunk();
  useLoadQuizStoreChunk();
  useInjectStoreChunk(countersStoreChunk, 'screens');
  return children;
}
