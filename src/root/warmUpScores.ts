/** Most taps lead to a score: it shouldn't wait for its screen's code, nor for the engine. */

import { warmUpEngine } from '@platform';
import '@/screens/score/ScoreScreenContainer';

warmUpEngine();
