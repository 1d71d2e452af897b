import { getUserId } from '@/modules/auth/authStoreChunk';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { useValues } from '@/store';

/** Returns whether the user has uploaded the score. Always false for guests. */
export function useIsOwnScore({ authorId }: ScoreRecord) {
  const [userId] = useValues([getUserId]);
  return !!userId && userId === authorId;
}
