import type { ComponentType } from 'react';
import { Keyboard } from 'react-native';
import { FocusArea } from '@platform';
import { translate } from '@/locale';
import { quizStoreChunk } from '@/modules/quiz/quizStoreChunk';
import { TourSteps, validateButtonTour } from '@/modules/tour/tourSteps';
import { goToNextStep } from '@/modules/tour/tourThunks';
import { useActions, useValues } from '@/store';
import { globalStyles } from '@/ui';
import { TourBottomComponent } from '../parts/TourBottomComponent';
import { BackgroundComponent } from './BackgroundComponent';
import { KeyboardAvoiding } from './KeyboardAvoiding';
import { PersonalAnimationComponentFunc } from './PersonalAnimationComponentFunc';
import { TourCurrentAnswersComponent } from './TourCurrentAnswersComponent';
import { TourGreetings } from './TourGreetings';
import { TourInputName } from './TourInputName';
import { TourQuizWrapperContainer } from './TourQuizWrapperContainer';
import { TourSetNotificationComponent } from './TourSetNotificationComponent';

export interface StepsProps {
  step: number;
  isRebrandingExp: boolean;
}

const components: Record<number, ComponentType<{ isRebrandingExp: boolean }>> = {
  [TourSteps.NAME_INPUT_SCREEN]: TourInputName,
  [TourSteps.GREETINGS_SCREEN]: TourGreetings,
  [TourSteps.QUIZ_STEP]: TourQuizWrapperContainer,
  [TourSteps.PERSONAL_ANIMATION_SCREEN]: PersonalAnimationComponentFunc,
  [TourSteps.SET_NOTIFICATION_SCREEN]: TourSetNotificationComponent,
  [TourSteps.UPDATE_QUIZ_STEP]: TourCurrentAnswersComponent,
};

const withBackground: number[] = [TourSteps.PERSONAL_ANIMATION_SCREEN, TourSteps.SET_NOTIFICATION_SCREEN];
const withButton: number[] = [TourSteps.NAME_INPUT_SCREEN, TourSteps.GREETINGS_SCREEN];

/** All that follows the welcome. */
export function Steps({ step, isRebrandingExp }: StepsProps) {
  const [userName] = useValues([quizStoreChunk.props.getUserName]);
  const { goOn } = useActions({ goOn: goToNextStep });
  const Step = components[step];
  return (
    <KeyboardAvoiding>
      {withBackground.includes(step) && <BackgroundComponent isRebrandingExp={isRebrandingExp} />}
      <FocusArea key={step} style={globalStyles.flex1FullWidth}>
        {Step && <Step isRebrandingExp={isRebrandingExp} />}
      </FocusArea>
      {withButton.includes(step) && (
        <TourBottomComponent
          testID="Tour install continue"
          text={translate('marketing.continue')}
          disabled={!validateButtonTour(step, userName)}
          isNewDesign={isRebrandingExp}
          onPress={() => goOn()}
          onPressBackground={Keyboard.dismiss}
        />
      )}
    </KeyboardAvoiding>
  );
}
