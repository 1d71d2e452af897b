/** Most taps lead to a score: it shouldn't wait for its screen's code, nor for the engine. */

import { keepAppOnDevice, warmUpEngine } from '@platform';
import '@/screens/score/ScoreScreenContainer';

warmUpEngine();
// Behind the engine, whose files it then needn't fetch a second time.
keepAppOnDevice();
