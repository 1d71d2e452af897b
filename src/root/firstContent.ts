import { getHasSessionEnded } from '@/modules/auth/authStoreChunk';
import { getIsExploreLoading } from '@/modules/explore/exploreSelectors';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { createSelector } from '@/store';

const { getCurrentScore, getIsSuccessLoading } = scoreStoreChunk.props;

/**
 * Whether the first list, or the score that the app was launched to, is still on its way. Where a session has ended they
 * wait for its user, and what covers them comes first.
 */
export const getIsFirstContentLoading = createSelector(
  [getIsExploreLoading, getCurrentScore, getIsSuccessLoading, getHasSessionEnded],
  (isListLoading, score, isScoreLoaded, hasSessionEnded) =>
    !hasSessionEnded && (isListLoading || (!!score && !isScoreLoaded)),
);
