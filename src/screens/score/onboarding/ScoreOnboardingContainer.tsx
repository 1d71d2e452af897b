/*
 * Decides whether one tip is drawn at its anchor, and moves the sequence on. Instances with
 * different steps can be mounted together: they share the visible step in the store, and an
 * instance draws only while that step equals its own. The button raises the shared step, which
 * hides this tip and makes the next one due. While the tour is active, its steps supply the text
 * and the counter instead.
 */
import { type ComponentProps, useEffect, useState } from 'react';
import { useTimeout } from '@/core';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { marketingStoreChunk } from '@/modules/marketing/marketingStoreChunk';
import { navigationStoreChunk } from '@/modules/navigation/navigationStoreChunk';
import { Screen } from '@/modules/navigation/screenNames';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { AnalyticsEvents } from '@/reporting';
import { useActions, useValues } from '@/store';
import { Tooltip } from '@/ui';
import { reportScoreEvent } from '../reportScoreEvent';
import { onboardingSteps } from './onboardingSteps';

interface Props {
  step: 0 | 1 | 2 | 3;
  anchor: ComponentProps<typeof Tooltip>['anchor'];
}

const { getOnboarded, getVisibleOnboardingStep, getIsSuccessLoading } = scoreStoreChunk.props;
const showDelay = 300;

/** Shows one of the tips for the score screen, or the current tip of the app's tour while that runs. */
export function ScoreOnboardingContainer({ step, anchor }: Props) {
  const [isSigningIn, isOnboarded, visibleStep, isLoaded, screenName, { currentStep, steps }] = useValues([
    authStoreChunk.props.getIsVisible,
    getOnboarded,
    getVisibleOnboardingStep,
    getIsSuccessLoading,
    navigationStoreChunk.props.getCurrentScreenName,
    marketingStoreChunk.props.getCoachMarkData,
  ]);
  const { setOnboarded, setVisibleOnboardingStep, resetCoachSteps, setNextStepCoachMark } = useActions({
    ...scoreStoreChunk.actions,
    ...marketingStoreChunk.actions,
  });
  const isStepDue = visibleStep === step && isLoaded;
  // A tip that is due on mounting is visible at once. The others start hidden until the timer
  // fires, so one that becomes due later than that appears without a further delay.
  const [isVisible, setIsVisible] = useState(isStepDue);
  useTimeout(() => setIsVisible(true), showDelay);

  useEffect(() => {
    if (isStepDue && !isOnboarded) reportScoreEvent(onboardingSteps[step].event);
  }, [isStepDue, isOnboarded, step]);

  const areCoachMarksActive = !!currentStep && steps.length > 0;
  // During the tour, its position decides and not the stored flag: with six steps, position 2
  // still shows a tip to an onboarded user, and position 6 counts as seen. Only at -1 does the
  // flag matter.
  const hasSeenTips = areCoachMarksActive
    ? (currentStep === -1 && isOnboarded) || currentStep >= steps.length
    : isOnboarded;
  // This return must stay below the hooks, because React needs them to run in the same order on
  // each render.
  if (hasSeenTips || !isStepDue || isSigningIn || screenName !== Screen.score) return null;

  function close() {
    setOnboarded(true);
    if (areCoachMarksActive) resetCoachSteps();
    reportScoreEvent(AnalyticsEvents.SCORE_ONBOARDING_EXIT_CLICK);
  }

  function goToNextStep() {
    reportScoreEvent(AnalyticsEvents.SCORE_ONBOARDING_NEXT_CLICK);
    if (areCoachMarksActive) setNextStepCoachMark();
    if (step < 3 || (currentStep !== null && currentStep >= steps.length)) return setVisibleOnboardingStep(step + 1);
    reportScoreEvent(AnalyticsEvents.SCORE_ONBOARDING_EXIT_CLICK);
    setOnboarded(true);
  }

  const { title, body, button } = (areCoachMarksActive && steps[currentStep]) || onboardingSteps[step];
  return (
    <Tooltip
      visible={isVisible}
      anchor={anchor}
      title={title}
      body={body}
      buttonText={button}
      currentStep={areCoachMarksActive ? currentStep : step}
      dataLength={areCoachMarksActive ? steps.length : onboardingSteps.length}
      onButtonPress={goToNextStep}
      onClose={close}
    />
  );
}
