import { scoreCoachMarks } from '@/modules/marketing/coachMarks';
import { AnalyticsEvents } from '@/reporting';

/** Tips for interactive scores, shown until the user has finished or closed them. */
export const onboardingSteps = [
  { ...scoreCoachMarks.fullScreen, event: AnalyticsEvents.SCORE_ONBOARDING_STEP_1_VIEW },
  { ...scoreCoachMarks.noteSize, event: AnalyticsEvents.SCORE_ONBOARDING_STEP_2_VIEW },
  { ...scoreCoachMarks.cursor, event: AnalyticsEvents.SCORE_ONBOARDING_STEP_3_VIEW },
  { ...scoreCoachMarks.longPress, event: AnalyticsEvents.SCORE_ONBOARDING_STEP_4_VIEW },
] as const;
