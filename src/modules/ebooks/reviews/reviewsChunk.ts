/*
 * Holds the reviews of one songbook and their total, and passes the chunk to the components of its
 * screen by a context. `reviews` can be shorter than `totalCount`, so the actions adjust the total
 * by one instead of counting the list.
 */
import { createExtendedStoreChunk, createMountKey } from '@/store';
import type { EbookReview } from '../ebookRecord';
import type { ReviewsReply } from '../ebookServices';
import { createStoreChunkContext } from '../screenChunk';

export const createDigitalEbookReviewsChunkStore = (chunkKey: string, ebookId: number) =>
  createExtendedStoreChunk(createMountKey(chunkKey))({
    owner: 'screen',
    initialState: { ebookId, isInitialLoading: true, reviews: [] as EbookReview[], totalCount: 0 },
    actions: {
      setResponse: ({ comments, total_count }: ReviewsReply) => ({ reviews: comments, totalCount: total_count }),

      // Changes the count only if the state really changes, so a repeated call does no harm. From
      // 3 likes, liking gives 4, liking again leaves 4, and unliking gives 3.
      toggleLike: ({ id, isLiked }: { id: number; isLiked: boolean }, { reviews }) => ({
        reviews: reviews.map((review) =>
          review.id === id && review.is_liked !== isLiked
            ? { ...review, is_liked: isLiked, likes_count: Math.max(0, review.likes_count + (isLiked ? 1 : -1)) }
            : review,
        ),
      }),

      /** Adds a review, or replaces it if an earlier version of it was already loaded. */
      addReview(review: EbookReview, { reviews, totalCount }) {
        const otherReviews = reviews.filter(({ id }) => id !== review.id);
        // With a total of 10 and 5 loaded reviews, a new one gives 10 + 1 + 5 - 5 = 11. If it
        // replaces one of the 5, the result is 10 + 1 + 4 - 5 = 10.
        return {
          reviews: [review, ...otherReviews],
          totalCount: totalCount + 1 + otherReviews.length - reviews.length,
        };
      },

      // Expects an id that is in `reviews`, because the total drops by one in either case. The
      // thunk looks the review up first.
      deleteReview: (id: number, { reviews, totalCount }) => ({
        reviews: reviews.filter((review) => review.id !== id),
        totalCount: Math.max(0, totalCount - 1),
      }),

      /** Puts a deleted review back in its place. The newest reviews come first. */
      restoreReview: (review: EbookReview, { reviews, totalCount }) => {
        // Finds the last review that is newer and inserts after it. With dates 50, 40 and 20, a
        // review of 30 goes to index 2. If none is newer, -1 + 1 puts it first.
        const index = reviews.findLastIndex((other) => other.date_created > review.date_created) + 1;
        return { reviews: reviews.toSpliced(index, 0, review), totalCount: totalCount + 1 };
      },
    },
  });

export type ReviewsChunk = ReturnType<typeof createDigitalEbookReviewsChunkStore>;
export const [DigitalEbookReviewsContext, useDigitalEbookReviewsChunk] = createStoreChunkContext<ReviewsChunk>();
