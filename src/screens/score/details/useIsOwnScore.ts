import { getUserId } from '@/modules/auth/authStoreChunk';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { useValues } from '@/store';

/** Whether the user has uploaded the score. A guest owns nothing. */
export function useIsOwnScore({ authorId }: ScoreRecord) {
  const [userId] = useValues([getUserId]);
  return !!userId && userId === authorId;
}
