/*
 * Leads the user through the introduction and then replaces itself with the practice screen. The
 * step and the completion flag live in the store, and the effects react to them: completion opens
 * practice mode, and a microphone permission that was already granted skips the first page. A
 * loader covers the screen while the display turns.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { AutoFocusArea } from '@platform';
import { useSubmit } from '@/api';
import { useTimeout } from '@/core';
import { autogradeMicrophone } from '@/modules/autograde/autogradeMicrophone';
import {
  autoGradeOnboardingScreenStoreChunk as chunk,
  OnboardingSteps,
  useLoadAutoGradeOnboardingScreenStore,
} from '@/modules/autograde/onboardingStoreChunk';
import { useAppNavigation, useAppRoute } from '@/modules/navigation/navigationHooks';
import { Screen } from '@/modules/navigation/screenNames';
import { useActions, useValues } from '@/store';
import { Orientation } from '@/system';
import { FadeAnimationComponent, globalStyles, Loader } from '@/ui';
import { CloseButton } from '../CloseButton';
import { AutoGradeContentStepComponent } from './AutoGradeContentStepComponent';

const { FirstStep, SecondStep, FourthStep } = OnboardingSteps;

/** Delay in ms before locking to landscape, because the score screen below locks to portrait first. */
const lockDelay = 1100;
/**
 * Runs 400 ms longer than `lockDelay`, so landscape is requested before the first page can appear.
 */
const loaderTime = 1500;

function lockToLandscape() {
  Orientation.unlockAllOrientations();
  Orientation.lockToLandscape();
}

/** Introduction to practice mode. If the user has already completed it, practice mode opens right away. */
export default function AutoGradeOnboardingScreen() {
  useLoadAutoGradeOnboardingScreenStore();
  const { replace, goBack } = useAppNavigation();
  const params = useAppRoute();
  const [step, isCompleted] = useValues([chunk.props.getStep, chunk.props.getCompleted]);
  const { setStep, setCompleted } = useActions(chunk.actions);
  const [isLoading, setIsLoading] = useState(true);
  useTimeout(lockToLandscape, lockDelay);
  useTimeout(() => setIsLoading(false), loaderTime);

  // Passes the route's params on unchanged. As an effect event it reads their latest values,
  // without making the effect run again when they change. `replace` keeps the introduction out of
  // the back history.
  const openPractice = useEffectEvent(() => replace(Screen.autogradeScreen, params));
  useEffect(() => {
    if (isCompleted) openPractice();
  }, [isCompleted]);

  // Only checks the permission. The request follows when the user presses the button.
  useEffect(() => {
    if (step === FirstStep)
      void autogradeMicrophone.checkMicrophonePermission().then((isGranted) => isGranted && setStep(SecondStep));
  }, [step, setStep]);

  // The permission is requested only after the first step. If it is refused, the step stays the
  // same and the user can press again. Finishing the last step sets the flag, and the effect above
  // then opens practice mode.
  const [goToNextStep] = useSubmit(async (finishedStep: OnboardingSteps) => {
    if (finishedStep === FourthStep) setCompleted(true);
    else if (finishedStep !== FirstStep || (await autogradeMicrophone.requestMicrophonePermission()))
      setStep(finishedStep + 1);
  });

  // Checking `isCompleted` too keeps the last page from showing again until the screen is
  // replaced.
  if (isLoading || isCompleted) return <Loader isFullScreen />;
  // The `key` remounts the content for each step, so that the fade and the automatic focus start
  // anew.
  return (
    <>
      <AutoFocusArea key={step} style={globalStyles.flex1}>
        <FadeAnimationComponent>
          <AutoGradeContentStepComponent step={step} onNext={goToNextStep} />
        </FadeAnimationComponent>
      </AutoFocusArea>
      <CloseButton theme="outline" size="small" onPress={goBack} />
    </>
  );
}
