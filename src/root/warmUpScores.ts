/** Preloads the engine and the code of the score screen, because most taps open a score. */

import { registerServiceWorker, warmUpEngine } from '@platform';
import { finishPendingSaves } from '@/modules/songbook/songbookThunks';
import '@/screens/score/ScoreScreenContainer';

warmUpEngine();
// Register the service worker after the engine, so that the engine's files aren't downloaded twice.
registerServiceWorker();

// Finish saving the scores that were still being saved when the last session ended.
void finishPendingSaves();
