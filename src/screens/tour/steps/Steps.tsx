/*
 * Maps the current step number to its screen and puts the shared parts around it: keyboard
 * avoidance, the background, the continue button and back navigation. The step comes in as a prop.
 * Back presses change it through the store, and the button calls goToNextTourStep, while screens
 * without the button move on by themselves.
 */
import type { ComponentType } from 'react';
import { Keyboard } from 'react-native';
import { AutoFocusArea } from '@platform';
import { translate } from '@/locale';
import { getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { useBackPress } from '@/modules/navigation/navigationHooks';
import { quizStoreChunk } from '@/modules/quiz/quizStoreChunk';
import { tourInstallScreenStoreChunk } from '@/modules/tour/tourInstallScreenStoreChunk';
import { TourSteps, validateButtonTour } from '@/modules/tour/tourSteps';
import { goToNextTourStep } from '@/modules/tour/tourThunks';
import { useActions, useValues } from '@/store';
import { globalStyles } from '@/ui';
import { TourBottomComponent } from '../parts/TourBottomComponent';
import { BackgroundComponent } from './BackgroundComponent';
import { KeyboardAvoidingArea } from './KeyboardAvoidingArea';
import { PersonalAnimationComponentFunc } from './PersonalAnimationComponentFunc';
import { TourCurrentAnswersComponent } from './TourCurrentAnswersComponent';
import { TourGreetings } from './TourGreetings';
import { TourInputName } from './TourInputName';
import { TourQuizWrapperContainer } from './TourQuizWrapperContainer';
import { TourSetNotificationComponent } from './TourSetNotificationComponent';

interface Props {
  step: number;
  isRebrandingExp: boolean;
}

/**
 * A new step needs an entry here; for a number without one, the step area stays empty. Each
 * component gets isRebrandingExp as its only prop, so other data has to come from the store.
 */
const components: Record<number, ComponentType<{ isRebrandingExp: boolean }>> = {
  [TourSteps.NAME_INPUT_SCREEN]: TourInputName,
  [TourSteps.GREETINGS_SCREEN]: TourGreetings,
  [TourSteps.QUIZ_STEP]: TourQuizWrapperContainer,
  [TourSteps.PERSONAL_ANIMATION_SCREEN]: PersonalAnimationComponentFunc,
  [TourSteps.SET_NOTIFICATION_SCREEN]: TourSetNotificationComponent,
  [TourSteps.UPDATE_QUIZ_STEP]: TourCurrentAnswersComponent,
};

/**
 * These two steps share one background. It is rendered outside the keyed area below, so it stays
 * mounted between them and its movement doesn't start again.
 */
const stepsWithBackground: number[] = [TourSteps.PERSONAL_ANIMATION_SCREEN, TourSteps.SET_NOTIFICATION_SCREEN];
const stepsWithButton: number[] = [TourSteps.NAME_INPUT_SCREEN, TourSteps.GREETINGS_SCREEN];

/** Lets the back button return to earlier steps of the first tour. Signed-in users can only return to the greeting. */
function useBackNavigation(step: number) {
  const { actions, props } = tourInstallScreenStoreChunk;
  const [isAuthorized, isPreferencesUpdate] = useValues([getIsAuthorized, props.getIsPreferencesUpdate]);
  const { setStep } = useActions({ setStep: actions.setStep });
  const firstStep = isAuthorized ? TourSteps.GREETINGS_SCREEN : TourSteps.FIRST_TOUR_SCREEN;
  // The second argument limits when the handler applies: after the first step that the user may
  // return to, up to and including the quiz, and not during a preferences update. Going back
  // subtracts 1, so the values in TourSteps must stay consecutive in this range.
  useBackPress(() => setStep(step - 1), !isPreferencesUpdate && step > firstStep && step <= TourSteps.QUIZ_STEP);
}

/** Renders all steps after the welcome. */
export function Steps({ step, isRebrandingExp }: Props) {
  // Needed for validateButtonTour, which gets the name along with the step to decide whether the
  // button is enabled. Subscribing here updates the button as the stored name changes.
  const [userName] = useValues([quizStoreChunk.props.getUserName]);
  useBackNavigation(step);
  const Step = components[step];
  // The key remounts AutoFocusArea with every step, so each screen starts with fresh state.
  // KeyboardAvoidingArea and the button lie outside it and carry over from one step to the next. A
  // press beside the button closes the keyboard.
  return (
    <KeyboardAvoidingArea>
      {stepsWithBackground.includes(step) && <BackgroundComponent isRebrandingExp={isRebrandingExp} />}
      <AutoFocusArea key={step} style={globalStyles.flex1FullWidth}>
        {Step && <Step isRebrandingExp={isRebrandingExp} />}
      </AutoFocusArea>
      {stepsWithButton.includes(step) && (
        <TourBottomComponent
          testID="Tour install continue"
          text={translate('marketing.continue')}
          disabled={!validateButtonTour(step, userName)}
          isNewDesign={isRebrandingExp}
          onPress={goToNextTourStep}
          onPressBackground={Keyboard.dismiss}
        />
      )}
    </KeyboardAvoidingArea>
  );
}
