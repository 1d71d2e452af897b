import { unlink } from '@/modules/score/fileHelpers';
import { leaveScore } from '@/modules/score/scoreErrors';
import { useCurrentScore } from '@/modules/score/scoreStoreChunk';
import { sendMessage } from '@/reporting';
import { presentAlert } from '@/ui';

/**
 * Says that a score's file can't be read, and leads back. What was only cached is fetched anew next time; what the user
 * saved stays.
 */
export function useOpeningFailure(uri: string) {
  const score = useCurrentScore();
  return async () => {
    sendMessage('openScore', new Error('FAILED_OPEN_SCORE_ERROR_STATUS_META', { cause: -1 }));
    if (!score?.isOffline) void unlink(uri);
    await presentAlert({ rawTitle: 'Failed open score' });
    leaveScore(score?.id);
  };
}
