import { createExtendedStoreChunk, type RootState } from '@/store';

const msPerDay = 24 * 60 * 60 * 1000;

/** When the user was last asked to review the app, and until when not to ask again. Times in ms. */
export const reviewAppStoreChunk = createExtendedStoreChunk('reviewApp')({
  owner: 'user',
  initialState: { dontShowTillDate: 0, requestedReviewAt: null as number | null },
  persist: ['dontShowTillDate', 'requestedReviewAt'],
  actions: {
    requestAndHide: ({ days }: { days: number }) => ({
      dontShowTillDate: Date.now() + days * msPerDay,
      requestedReviewAt: Date.now(),
    }),
    nullify: () => ({ dontShowTillDate: 0, requestedReviewAt: null }),
  },
});

/** Whether the app may ask for a review. Depends on the current time, so don't store the result. */
export const needToAskAppReview = (state: RootState) =>
  Date.now() > reviewAppStoreChunk.props.getDontShowTillDate(state);
