import { StoreReview } from '@platform';
import { buildConfig } from '@/core';
import { reportEvent } from '@/reporting';
import { store } from '@/store';
import { reviewAppStoreChunk } from './reviewAppStoreChunk';

/** Where the user was asked to review the app. */
export const RequestReviewAppSources = {
  TOUR_UPDATE: 'tour_update',
  RATE_SCORE: 'rate_score',
  HUB_SUBSCRIBE: 'hub_subscribe',
  SCORE_SCROLL: 'score_scroll',
  OPEN_SCORE: 'open_score',
} as const;
type RequestReviewAppSource = (typeof RequestReviewAppSources)[keyof typeof RequestReviewAppSources];

const defaultOptions = {
  /** How many days the app doesn't ask again by itself. */
  restDays: 14,
  appStoreId: buildConfig.appStoreId,
  packageName: buildConfig.googlePlayId,
  /** The system's own dialog goes before the store's page. */
  isInAppPreferred: true,
  opensStoreOnFailure: true,
};

/** Asks for a review in the store. What counts as success is the store's answer; who says no has been asked too. */
export function requestReviewApp(
  source: RequestReviewAppSource,
  onSuccess?: () => void,
  onFailure?: () => void,
  options?: Partial<typeof defaultOptions>,
) {
  const { restDays, ...request } = { ...defaultOptions, ...options };
  reportEvent('Rate: click button', { source });
  store.dispatch(reviewAppStoreChunk.actions.requestAndHide({ days: restDays }));
  StoreReview.request(request, (isSuccess) => (isSuccess ? onSuccess : onFailure)?.());
}
