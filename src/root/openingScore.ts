/** What a score that is about to open needs, in one late file. */

import '@/screens/score/ScoreScreenContainer';

export { prefetchScore } from '@/modules/score/scoreLoading';
