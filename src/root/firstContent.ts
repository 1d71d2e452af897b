import { getHasSessionEnded } from '@/modules/auth/authStoreChunk';
import { getIsExploreLoading } from '@/modules/explore/exploreSelectors';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { createSelector } from '@/store';

const { getCurrentScore, getIsSuccessLoading } = scoreStoreChunk.props;

/**
 * Whether the first list, or the score that the app was launched with, is still loading. False if the session has
 * ended: this content only loads after a sign-in, and the overlay that asks for the sign-in mustn't wait for it.
 */
export const getIsFirstContentLoading = createSelector(
  [getIsExploreLoading, getCurrentScore, getIsSuccessLoading, getHasSessionEnded],
  (isListLoading, score, isScoreLoaded, hasSessionEnded) =>
    !hasSessionEnded && (isListLoading || (!!score && !isScoreLoaded)),
);
