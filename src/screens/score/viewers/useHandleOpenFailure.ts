import { directiryPaths, unlink } from '@/core';
import { songbookService } from '@/modules/score/saved/songbookService';
import { isScoreSaved } from '@/modules/score/saved/songbookThunks';
import { closeScoreScreen } from '@/modules/score/scoreErrors';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { useCurrentScore } from '@/modules/score/scoreStoreChunk';
import { sendMessage } from '@/reporting';
import { type AlertButton, presentAlert } from '@/ui';

const rawTitle = 'Failed open score';
const deleteButton: AlertButton = { id: 'delete', style: 'destructive', text: 'score_action_sheet.delete_button' };

/** Shows an error. Deletes a newly chosen device file, but a saved score only if the user agrees. */
async function handleOfflineFailure(score: ScoreRecord) {
  const isSaved = isScoreSaved(score);
  const buttonId = await presentAlert({ rawTitle, cancelable: true, buttons: isSaved ? [deleteButton] : [] });
  if (!isSaved || buttonId === deleteButton.id) await songbookService.removeFromSongBook(score, true);
}

/** Returns a function that shows an error and closes the score. Deletes a cached file, so that it's loaded again. */
export function useHandleOpenFailure(uri: string) {
  const score = useCurrentScore();
  return async () => {
    sendMessage('openScore', new Error('FAILED_OPEN_SCORE_ERROR_STATUS_META', { cause: -1 }));
    // Without a network, even the online record of a saved score opens the saved file.
    if (score && uri.startsWith(directiryPaths.documentDirectory)) await handleOfflineFailure(score);
    else {
      void unlink(uri);
      await presentAlert({ rawTitle });
    }
    closeScoreScreen(score?.id);
  };
}
