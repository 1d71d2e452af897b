import { getIsExploreLoading } from '@/modules/explore/exploreSelectors';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { createSelector } from '@/store';

const { getCurrentScore, getIsSuccessLoading } = scoreStoreChunk.props;

/** Whether the first list, or the score that the app was launched to, is still on its way. */
export const getIsFirstContentLoading = createSelector(
  [getIsExploreLoading, getCurrentScore, getIsSuccessLoading],
  (isListLoading, score, isScoreLoaded) => isListLoading || (!!score && !isScoreLoaded),
);
