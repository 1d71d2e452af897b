/** Bundles the code that opens a score into one file, which loads on demand. */

import '@/screens/score/ScoreScreenContainer';

export { prefetchScore } from '@/modules/score/scoreLoading';
