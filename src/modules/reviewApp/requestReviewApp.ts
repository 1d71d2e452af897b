import { StoreReview } from '@platform';
import { buildTimeConfig } from '@/core';
import { reportEvent } from '@/reporting';
import { store } from '@/store';
import { reviewAppStoreChunk } from './reviewAppStoreChunk';

/** Places where the app can ask for a review, as named in events. The app doesn't use all of them. */
export const RequestReviewAppSources = {
  TOUR_UPDATE: 'tour_update',
  RATE_SCORE: 'rate_score',
  HUB_SUBSCRIBE: 'hub_subscribe',
  SCORE_SCROLL: 'score_scroll',
  OPEN_SCORE: 'open_score',
} as const;
type RequestReviewAppSource = (typeof RequestReviewAppSources)[keyof typeof RequestReviewAppSources];

const defaultOptions = {
  /** Number of days before the app asks again by itself. */
  reviewIntervalDays: 14,
  appStoreId: buildTimeConfig.appStoreId,
  packageName: buildTimeConfig.googlePlayId,
  /** Whether to prefer the system's review dialog to the store's page. */
  isInAppPreferred: true,
  opensStoreOnFailure: true,
};

/** Asks for a review of the app. Calls `onFailure` if the user declines. The interval starts in either case. */
export function requestReviewApp(
  source: RequestReviewAppSource,
  onSuccess?: () => void,
  onFailure?: () => void,
  options?: Partial<typeof defaultOptions>,
) {
  const { reviewIntervalDays, ...reviewOptions } = { ...defaultOptions, ...options };
  reportEvent('Rate: click button', { source });
  store.dispatch(reviewAppStoreChunk.actions.requestAndHide({ days: reviewIntervalDays }));
  StoreReview.request(reviewOptions, (isSuccess) => (isSuccess ? onSuccess : onFailure)?.());
}
