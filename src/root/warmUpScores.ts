/** Most taps lead to a score: it shouldn't wait for its screen's code, nor for the engine. */

import { registerServiceWorker, warmUpEngine } from '@platform';
import { finishPendingSaves } from '@/modules/songbook/songbookThunks';
import '@/screens/score/ScoreScreenContainer';
import { store } from '@/store';

warmUpEngine();
// Behind the engine, whose files it then needn't fetch a second time.
registerServiceWorker();

// What the last run was saving when it ended, its user counts on.
void store.dispatch(finishPendingSaves());
