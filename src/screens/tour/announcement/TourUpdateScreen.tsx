/*
 * Decides at the first render whether this user gets the announcement, then starts or skips it in
 * an effect. With news, local state moves from the presentation of practice mode to the review
 * request, whose buttons close the announcement. The quiz loads in the background meanwhile.
 * Without news nothing is drawn, but the start is still reported.
 */
import { useEffect, useState } from 'react';
import { platform, useTimeout } from '@/core';
import { translate } from '@/locale';
import { usePracticeModeFeatureFlag } from '@/modules/ab/experimentFlags';
import { marketingStoreChunk, tourId } from '@/modules/marketing/marketingStoreChunk';
import { quizStoreChunk } from '@/modules/quiz/quizStoreChunk';
import {
  closeAnnouncement,
  loadAnnouncementQuiz,
  rateAppAndClose,
  reportAnnouncementStart,
  skipAnnouncement,
  TourUpdateSteps,
} from '@/modules/tour/announcement';
import { useLoadTourUpdateScreenStore } from '@/modules/tour/tourUpdateScreenStoreChunk';
import { store } from '@/store';
import { Orientation } from '@/system';
import { RootViewScreenComponent } from '@/ui';
import { TourFirstStepComponent } from './TourFirstStepComponent';
import { TourRateAppComponent } from './TourRateAppComponent';
import { TourUpdateBottomElement } from './TourUpdateBottomElement';

/** Delay in ms before the announcement's quiz loads. */
const quizDelay = 500;

/** Starts the announcement, or skips it if there is no news for this user. Returns a cleanup function. */
function startAnnouncement(hasNews: boolean) {
  if (!hasNews) skipAnnouncement();
  if (platform.isTablet) Orientation.lockToPortrait();
  store.dispatch(quizStoreChunk.actions.setIsNeedToUpdateAnswers(false));
  // A skipped announcement leaves the stored id unchanged.
  if (hasNews) store.dispatch(marketingStoreChunk.actions.setTourUpdateId(tourId));
  reportAnnouncementStart();
  // The unlock has the same tablet condition as the lock, so phones never have their orientation
  // touched here.
  return () => {
    if (platform.isTablet) Orientation.unlockAllOrientations();
  };
}

/** Announcement after an app update. Presents practice mode to users who have it, and asks them for a review. */
export default function TourUpdateScreen() {
  useLoadTourUpdateScreenStore();
  // The state keeps the flag's first value. If the flag changes later, the effect doesn't run
  // again and the user isn't moved out of a step.
  const [hasNews] = useState(usePracticeModeFeatureFlag());
  const [step, setStep] = useState<number>(TourUpdateSteps.FIRST_STEP);

  useEffect(() => startAnnouncement(hasNews), [hasNews]);
  useTimeout(loadAnnouncementQuiz, quizDelay, hasNews);

  // This return must stay below the hooks, because React needs them to run in the same order on
  // every render.
  if (!hasNews) return null;
  // The bars need different keys. Otherwise React would reuse one instance for both steps and only
  // change its props, so neither bar would mount or unmount with its step.
  return (
    <RootViewScreenComponent>
      {step === TourUpdateSteps.FIRST_STEP ? (
        <>
          <TourFirstStepComponent />
          <TourUpdateBottomElement
            key="first"
            isFirstStep
            text={translate('screen_new_account.continue')}
            onNextPress={() => setStep(TourUpdateSteps.LAST_STEP)}
          />
        </>
      ) : (
        <>
          <TourRateAppComponent />
          <TourUpdateBottomElement
            key="last"
            text="Leave review"
            onNextPress={rateAppAndClose}
            onCloseTour={closeAnnouncement}
          />
        </>
      )}
    </RootViewScreenComponent>
  );
}
