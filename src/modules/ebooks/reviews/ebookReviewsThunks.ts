/*
 * Loads, adds, deletes and likes the reviews of one songbook, and keeps its chunk in step with the
 * service. A new review is added only once the service has returned it; if that fails, the error
 * is shown and the thunk resolves to false. Deletions and likes go through `changeOptimistically`,
 * which gets one function to show the change and one to send it.
 */
import { changeOptimistically, fetchUntilUpToDate, showErrorAndRethrow } from '@/api';
import { succeeds } from '@/core';
import type { Thunk } from '@/store';
import { requestReviews, sendReview, sendReviewDeletion, sendReviewLike } from '../ebookServices';
import { isScreenOpen } from '../screenChunk';
import type { ReviewsChunk } from './reviewsChunk';

/** Loads the reviews. Resolves to whether that worked. */
const fetchReviews =
  ({ actions, props }: ReviewsChunk): Thunk<Promise<boolean>> =>
  async (dispatch, getState) => {
    const reply = await fetchUntilUpToDate('songbook review', () => requestReviews(props.getEbookId(getState()))).catch(
      () => undefined,
    );
    if (reply) dispatch(actions.setResponse(reply));
    // Runs after a failure too, so that the loading state ends. The reviews then stay as they
    // were.
    dispatch(actions.setIsInitialLoading(false));
    return !!reply;
  };

/** Resolves to whether the review was accepted. */
const createReview =
  (review: Parameters<typeof sendReview>[0], { actions }: ReviewsChunk): Thunk<Promise<boolean>> =>
  (dispatch) =>
    succeeds(
      sendReview(review)
        .then((savedReview) => dispatch(actions.addReview(savedReview)))
        .catch(showErrorAndRethrow),
    );

const deleteReview =
  (id: number, chunk: ReviewsChunk): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    // The order matters: a retry can come from a toast after the screen has closed, and reading
    // the chunk would then throw. The review is kept in a variable, because `restoreReview` needs
    // it after it has left the list.
    const review = isScreenOpen(chunk) && chunk.props.getReviews(getState()).find((other) => other.id === id);
    // Also ends a second call for a review that is already gone from the list.
    if (!review) return;
    await changeOptimistically({
      key: `songbook review deletion ${id}`,
      isOn: true,
      // True takes the review out, and false puts the kept copy back.
      show: (isDeleted) => dispatch(isDeleted ? chunk.actions.deleteReview(id) : chunk.actions.restoreReview(review)),
      send: () => sendReviewDeletion(id),
      onRetry: () => dispatch(deleteReview(id, chunk)),
      toastPosition: 'top',
    });
  };

const toggleLikeReview =
  (id: number, wasLiked: boolean, chunk: ReviewsChunk): Thunk<Promise<void>> =>
  async (dispatch) => {
    // Aims at a fixed state instead of flipping the current one. A retry passes the same
    // `wasLiked`, so it aims at the same state again.
    await changeOptimistically({
      key: `songbook review like ${id}`,
      isOn: !wasLiked,
      show: (isLiked) => dispatch(chunk.actions.toggleLike({ id, isLiked })),
      send: (isLiked) => sendReviewLike(id, isLiked),
      onRetry: () => dispatch(toggleLikeReview(id, wasLiked, chunk)),
      toastPosition: 'top',
    });
  };

export const ebookReviewsThunks = { fetchReviews, createReview, deleteReview, toggleLikeReview };
