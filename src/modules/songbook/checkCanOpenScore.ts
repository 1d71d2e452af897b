import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { getStoreValue } from '@/store';
import { checkConnectionSafely } from '@/system';
import { findSavedScore } from './songbookStoreChunk';

/** Returns whether a score can be opened: from the device or online. If not, alerts the user that they are offline. */
export const checkCanOpenScore = (score: ScoreRecord) =>
  score.isOffline || !!getStoreValue(findSavedScore(score)) || checkConnectionSafely();
