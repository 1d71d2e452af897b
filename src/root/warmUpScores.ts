/** Preloads the engine and the code of the score screen, because most taps open a score. */

import { registerServiceWorker, warmUpEngine } from '@platform';
import { finishPendingSaves } from '@/modules/score/saved/songbookThunks';
import '@/screens/score/ScoreScreenContainer';

warmUpEngine();
// Store the whole app on the device. `serviceWorker.ts` doesn't download a file again that the page has just loaded.
registerServiceWorker();

// Finish saving the scores that were still being saved when the last session ended.
void finishPendingSaves();
