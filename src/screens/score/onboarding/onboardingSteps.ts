import { AnalyticsEvents } from '@/reporting';

/** The first interactive score explains itself. */
export const onboardingSteps = [
  {
    title: 'Tap for full screen',
    body: 'Single-tap the middle of the score to read in full screen.',
    button: 'Next',
    event: AnalyticsEvents.SCORE_ONBOARDING_STEP_1_VIEW,
  },
  {
    title: 'Change notation size',
    body: 'Tap the zoom icon to change notation size.',
    button: 'Next',
    event: AnalyticsEvents.SCORE_ONBOARDING_STEP_2_VIEW,
  },
  {
    title: 'Toggle cursor',
    body: 'Toggle the visibility of the audio playback cursor.',
    button: 'Next',
    event: AnalyticsEvents.SCORE_ONBOARDING_STEP_3_VIEW,
  },
  {
    title: 'Long press to move',
    body: 'Long press anywhere on the score to move the cursor.',
    button: 'Got it',
    event: AnalyticsEvents.SCORE_ONBOARDING_STEP_4_VIEW,
  },
] as const;
