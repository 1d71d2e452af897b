import { unlink } from '@/core';
import { closeScoreScreen } from '@/modules/score/scoreErrors';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { useCurrentScore } from '@/modules/score/scoreStoreChunk';
import { songbookService } from '@/modules/songbook/songbookService';
import { isScoreSaved } from '@/modules/songbook/songbookThunks';
import { sendMessage } from '@/reporting';
import { type AlertButton, presentAlert } from '@/ui';

const rawTitle = 'Failed open score';
const deletion: AlertButton = { id: 'delete', style: 'destructive', text: 'score_action_sheet.delete_button' };

/** What the user has saved is theirs to delete. A copy of a file that was just chosen isn't kept. */
async function showSavedFailure(score: ScoreRecord) {
  const isKept = isScoreSaved(score);
  const answer = await presentAlert({ rawTitle, cancelable: true, buttons: isKept ? [deletion] : [] });
  if (!isKept || answer === deletion.id) await songbookService.removeFromSongBook(score, true);
}

/** Says that a score's file can't be read, and leads back. What was only cached is fetched anew next time. */
export function useHandleOpenFailure(uri: string) {
  const score = useCurrentScore();
  return async () => {
    sendMessage('openScore', new Error('FAILED_OPEN_SCORE_ERROR_STATUS_META', { cause: -1 }));
    if (score?.isOffline) await showSavedFailure(score);
    else {
      void unlink(uri);
      await presentAlert({ rawTitle });
    }
    closeScoreScreen(score?.id);
  };
}
