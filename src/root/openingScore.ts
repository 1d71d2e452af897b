/** What a score that is about to open needs, in one late file. */

import '@/screens/score/ScoreScreenContainer';

export { fetchAhead } from '@/modules/score/scoreReads';
