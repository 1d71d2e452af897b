import { scoreTips } from '@/modules/marketing/coachMarks';
import { AnalyticsEvents } from '@/reporting';

/** The first interactive score explains itself. */
export const onboardingSteps = [
  { ...scoreTips.fullScreen, event: AnalyticsEvents.SCORE_ONBOARDING_STEP_1_VIEW },
  { ...scoreTips.noteSize, event: AnalyticsEvents.SCORE_ONBOARDING_STEP_2_VIEW },
  { ...scoreTips.cursor, event: AnalyticsEvents.SCORE_ONBOARDING_STEP_3_VIEW },
  { ...scoreTips.longPress, event: AnalyticsEvents.SCORE_ONBOARDING_STEP_4_VIEW },
] as const;
