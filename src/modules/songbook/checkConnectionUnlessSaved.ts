import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { getStoreValue } from '@/store';
import { checkConnectionSafely } from '@/system';
import { getSavedScore } from './songbookStoreChunk';

/** Returns whether a score can be opened: from the device or online. If not, alerts the user that they are offline. */
export const checkConnectionUnlessSaved = (score: ScoreRecord) =>
  score.isOffline || !!getStoreValue(getSavedScore(score)) || checkConnectionSafely();
