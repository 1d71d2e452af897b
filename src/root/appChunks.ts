/*
 * Registers the app-wide store chunks with the shared store, each under one of two tree keys. The
 * two lists determine the key, and `injectAppChunks` walks through them in order, first `modules`,
 * then `screens`. Code that renders with these chunks relies on that call having run before.
 */
import { apiStoreChunk, draftsStoreChunk } from '@/api';
import { abStoreChunk, systemStoreChunk } from '@/core';
import { localeStoreChunk } from '@/locale';
import { analyticsStoreChunk } from '@/modules/analytics/analyticsStoreChunk';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { watchedPositionsStoreChunk } from '@/modules/courses/watchedPositions';
import { debugStoreChunk } from '@/modules/debug/debugStoreChunk';
import { marketingStoreChunk } from '@/modules/marketing/marketingStoreChunk';
import { navigationStoreChunk } from '@/modules/navigation/navigationStoreChunk';
import { countersStoreChunk } from '@/modules/profile/countersStoreChunk';
import { profileStoreChunk } from '@/modules/profile/profileStoreChunk';
import { quizStoreChunk } from '@/modules/quiz/quizStoreChunk';
import { reviewAppStoreChunk } from '@/modules/reviewApp/reviewAppStoreChunk';
import { songbookStoreChunk } from '@/modules/score/saved/songbookStoreChunk';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { searchStoreChunk } from '@/modules/search/searchStoreChunk';
import { ebooksStoreChunk } from '@/screens/waiting/ebooksStoreChunk';
import { createStoreChunkManager, store, type TStoreChunk } from '@/store';

/**
 * Importing a chunk isn't enough: `injectAppChunks` only adds what is in one of the two lists.
 */
const moduleChunks: TStoreChunk[] = [
  authStoreChunk,
  abStoreChunk,
  analyticsStoreChunk,
  apiStoreChunk,
  debugStoreChunk,
  draftsStoreChunk,
  localeStoreChunk,
  marketingStoreChunk,
  navigationStoreChunk,
  profileStoreChunk,
  scoreStoreChunk,
  songbookStoreChunk,
  systemStoreChunk,
  searchStoreChunk,
  reviewAppStoreChunk,
  ebooksStoreChunk,
  quizStoreChunk,
  watchedPositionsStoreChunk,
];
/**
 * The list decides the tree key, not the folder that a chunk comes from. The counters chunk is
 * from a module but goes under `screens`, while the ebooks chunk is from a screen folder but goes
 * under `modules`.
 */
const screenChunks: TStoreChunk[] = [countersStoreChunk];

/** Adds the chunks that the whole app uses to the store. Startup and tests call this before they render anything. */
export function injectAppChunks() {
  const { injectChunk } = createStoreChunkManager(store);
  moduleChunks.forEach((storeChunk) => injectChunk<never>({ storeChunk, treeKey: 'modules' }));
  screenChunks.forEach((storeChunk) => injectChunk<never>({ storeChunk, treeKey: 'screens' }));
}
