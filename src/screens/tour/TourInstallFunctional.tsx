/*
 * Shows the welcome or the later steps, depending on the step in the store, and sets up what the
 * tour needs around them. The arrow key and a sign-in change the step in the store, and this
 * component reads it back and passes it on. Setup is split by lifetime: `startTour` runs once per
 * mount, while `runTour` runs at focus and is undone when the focus is lost, so that no key
 * listener stays active under another screen.
 */
import { useEffect } from 'react';
import { StatusBar, StyleSheet, View } from 'react-native';
import type { HardwareKeyEvent } from '@platform';
import { platform, useTimeout } from '@/core';
import { getDateTimePickerModalState } from '@/legacy/dateTimePickerModal';
import { useIsRebrandingExp } from '@/modules/ab/experimentFlags';
import { authStoreChunk, getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { marketingStoreChunk, tourId } from '@/modules/marketing/marketingStoreChunk';
import { createLazyComponent } from '@/modules/navigation/createLazyComponent';
import { useOnFocus } from '@/modules/navigation/navigationHooks';
import { quizStoreChunk } from '@/modules/quiz/quizStoreChunk';
import { getTourQuizDataThunk } from '@/modules/quiz/quizThunks';
import { tourInstallScreenStoreChunk } from '@/modules/tour/tourInstallScreenStoreChunk';
import { TourSteps } from '@/modules/tour/tourSteps';
import { goToNextTourStep } from '@/modules/tour/tourThunks';
import { getStoreValue, store, useActions, useValues } from '@/store';
import { listenToHardwareKeys } from '@/system';
import { colors } from '@/ui';
import { TourAnalytics } from './TourAnalytics';
import { Welcome } from './welcome/Welcome';

const { actions, props } = tourInstallScreenStoreChunk;
const rightArrowKeyCode = 22;

/** Delay in ms before the steps after the welcome load, so that the welcome can fade in first. */
const stepsDelay = 600;
/** Loaded separately, so that the welcome doesn't wait for the animation library. */
const Steps = createLazyComponent(async () => (await import('./steps/Steps')).Steps);
/**
 * The catch keeps a failed early load from becoming an unhandled rejection.
 */
const preloadSteps = () => void Steps.preload().catch(() => {});

/**
 * Reads the store at the time of the call, because the key listener is set up at focus and would
 * otherwise see old values.
 */
const isDialogOpen = () =>
  getStoreValue(authStoreChunk.props.getIsOpenTourAuthModal) ||
  getStoreValue(authStoreChunk.props.getIsVisible) ||
  getStoreValue(getDateTimePickerModalState).isVisible;

/** Marks the tour as running, and lets the right-arrow key open the next step. Returns a cleanup function. */
function runTour() {
  store.dispatch(authStoreChunk.actions.setIsModalInTour(true));
  const handleKeyPress = ({ keyCode }: HardwareKeyEvent) => {
    // While a dialog is open the key does nothing, so the step behind it stays.
    if (keyCode === rightArrowKeyCode && !isDialogOpen()) goToNextTourStep();
  };
  const removeKeyListener = platform.isAndroid ? listenToHardwareKeys(handleKeyPress) : undefined;
  return () => {
    store.dispatch(authStoreChunk.actions.setIsModalInTour(false));
    removeKeyListener?.();
  };
}

function startTour() {
  store.dispatch(quizStoreChunk.actions.setIsNeedToUpdateAnswers(true));
  store.dispatch(marketingStoreChunk.actions.setTourUpdateId(tourId));
}

/** Frame of the tour, with everything that doesn't depend on the current step. */
export function TourInstallFunctional() {
  const [step, user, isAuthorized] = useValues([props.getStep, authStoreChunk.props.getUser, getIsAuthorized]);
  const isRebrandingExp = useIsRebrandingExp();
  const isWelcomeStep = step === TourSteps.FIRST_TOUR_SCREEN;
  const { loadQuiz, setUserName, setStep } = useActions({
    loadQuiz: getTourQuizDataThunk,
    setUserName: quizStoreChunk.actions.setUserName,
    setStep: actions.setStep,
  });

  useTimeout(preloadSteps, stepsDelay);
  useOnFocus(runTour, []);
  useEffect(startTour, []);

  // Runs again when the user comes back to the welcome, not just after the first render.
  useEffect(() => {
    if (isWelcomeStep) void loadQuiz();
  }, [isWelcomeStep, loadQuiz]);

  // A missing or empty name is skipped, so that it doesn't overwrite one that a guest has typed.
  useEffect(() => {
    if (user?.name) setUserName(user.name);
  }, [user, setUserName]);

  // This also covers a sign-in while the welcome is shown: the user goes straight to the greeting
  // and isn't asked for a name.
  useEffect(() => {
    if (isWelcomeStep && isAuthorized) setStep(TourSteps.GREETINGS_SCREEN);
  }, [isWelcomeStep, isAuthorized, setStep]);

  return (
    <View style={styles.page}>
      <StatusBar barStyle="dark-content" />
      {!isWelcomeStep && <Steps step={step} isRebrandingExp={isRebrandingExp} />}
      <Welcome isShown={isWelcomeStep} isRebrandingExp={isRebrandingExp} />
      <TourAnalytics />
    </View>
  );
}

const styles = StyleSheet.create({ page: { flex: 1, overflow: 'hidden', backgroundColor: colors.white } });
