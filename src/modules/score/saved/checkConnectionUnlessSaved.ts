import { getStoreValue } from '@/store';
import { checkConnectionSafely } from '@/system';
import type { ScoreRecord } from '../scoreRecord';
import { getSavedScore } from './songbookStoreChunk';

/** Resolves to whether a score can be opened: from the device or online. If not, shows an offline alert. */
export const checkConnectionUnlessSaved = async (score: ScoreRecord) =>
  score.isOffline || !!getStoreValue(getSavedScore(score)) || (await checkConnectionSafely());
