import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { getStoreValue } from '@/store';
import { checkConnectionSafely } from '@/system';
import { findSavedScore } from './songbookStoreChunk';

/** Only a score that is kept on the device opens without a network; of any other the user is told. */
export const checkCanOpenScore = (score: ScoreRecord) =>
  score.isOffline || !!getStoreValue(findSavedScore(score)) || checkConnectionSafely();
