/*
 * Sends analytics events for progress through the tour and for the campaign behind an
 * installation. A step's number is both the index of its name and the key of its extra event, so
 * both tables have to stay in line with `TourSteps`.
 */
import { tourFunnelParams } from '@/modules/analytics/getRtParamsBySource';
import { quizHelpers } from '@/modules/quiz/quizHelpers';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { TourSteps } from './tourSteps';

/** Names of the steps in events. The step with the current answers has none. */
const TOUR_STEPS = [
  '0 - FIRST_TOUR_SCREEN',
  '1 - NAME_INPUT_SCREEN',
  '2 - GREETINGS_SCREEN',
  '3 - TOUR_QUIZ_FIRST_SCREEN',
  '4 - TOUR_QUIZ_SECOND_SCREEN',
  '5 - TOUR_QUIZ_THIRD_SCREEN',
  '6 - PERSONAL_ANIMATION_SCREEN',
  '7 - SET_NOTIFICATION_SCREEN',
];

/**
 * Steps that send a second event besides the landing view. A step without an entry, such as 1,
 * sends just the landing view.
 */
const TOUR_RT_EVENTS: Record<number, string> = {
  [TourSteps.FIRST_TOUR_SCREEN]: AnalyticsEvents.TOUR_START,
  [TourSteps.PERSONAL_ANIMATION_SCREEN]: AnalyticsEvents.TOUR_PERSONALIZATION_VIEW,
  [TourSteps.SET_NOTIFICATION_SCREEN]: AnalyticsEvents.TOUR_NOTIFICATIONS_VIEW,
};

/**
 * Step 6 sends the landing view and then `TOUR_PERSONALIZATION_VIEW`, both with the same `ui`.
 * Step 9 lies past the end of the names, so its `ui` is undefined.
 */
export function reportTourInstallStep(step: number) {
  const ui = TOUR_STEPS[step];
  const stepEvent = TOUR_RT_EVENTS[step];
  reportEvent(AnalyticsEvents.LANDING_VIEW, { ui, landing_name: tourFunnelParams.landing_name });
  if (stepEvent) reportEvent(stepEvent, { ui, ...tourFunnelParams });
}

export const reportTourEnd = (step: number) =>
  reportEvent(AnalyticsEvents.TOUR_END, {
    ...tourFunnelParams,
    ui: TOUR_STEPS[step],
    ...quizHelpers.getQuizAnswersRt(),
  });

const campaignFields = [
  'utm_campaign',
  'utm_source',
  'utm_content',
  'utm_term',
  'deep_link_value',
  'deep_link_sub1',
  'campaign',
  'media_source',
  'install_time',
  'af_adset',
  'af_ad',
  'af_c_id',
  'af_adset_id',
  'af_ad_id',
  'af_keywords',
  'keyword_id',
];

/** Reports the campaign that led to the installation, if there was one. */
export function sendConversionDataAnalytics(conversionData: Record<string, unknown>) {
  // Any other status, or none at all, ends the function before either event is sent.
  if (conversionData['af_status'] !== 'Non-organic') return;
  const getField = (field: string) => conversionData[field] ?? '';
  const campaign = {
    utm_campaign: getField('campaign'),
    utm_source: getField('media_source'),
    utm_content: getField('af_adset'),
    utm_term: getField('af_ad'),
  };
  // Keys and values belong together by position: the 16 campaign fields come first, then
  // `is_deferred_deeplink` with 1. `getField` gives missing fields a fallback instead of dropping
  // them, which keeps both lists equally long.
  reportEvent(AnalyticsEvents.UTM_UPDATE, {
    ...campaign,
    'utm_params.key': [...campaignFields, 'is_deferred_deeplink'],
    'utm_params.value': [...campaignFields.map(getField), 1],
  });
  reportEvent(AnalyticsEvents.TOUR_DEEPLINK_START, campaign);
}
