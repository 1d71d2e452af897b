import { useEffect } from 'react';
import { getIsQuizDone } from '@/modules/quiz/quizStoreChunk';
import { tourInstallScreenStoreChunk } from '@/modules/tour/tourInstallScreenStoreChunk';
import { TourSteps } from '@/modules/tour/tourSteps';
import { useActions, useValues } from '@/store';
import { TourQuizContainer } from '../quiz/TourQuizContainer';

const { actions, props } = tourInstallScreenStoreChunk;

/**
 * Shows the quiz. Afterwards, the first tour goes on to its next step, while a preferences update goes back to the list
 * of answers.
 */
export function TourQuizWrapperContainer({ isRebrandingExp }: { isRebrandingExp: boolean }) {
  const [isDone, isPreferencesUpdate] = useValues([getIsQuizDone, props.getIsPreferencesUpdate]);
  const { setStep } = useActions({ setStep: actions.setStep });

  useEffect(() => {
    if (isDone) setStep(isPreferencesUpdate ? TourSteps.UPDATE_QUIZ_STEP : TourSteps.PERSONAL_ANIMATION_SCREEN);
  }, [isDone, isPreferencesUpdate, setStep]);

  return isDone ? null : <TourQuizContainer isNewDesign={isRebrandingExp} />;
}
