import { wait } from '@/core';
import { getNotificationSubscribeStatus } from '@/legacy/notifications';
import { translate } from '@/locale';
import { registerExperiments } from '@/modules/ab/abThunks';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { inviteToSignIn } from '@/modules/auth/inviteToSignIn';
import { marketingStorage } from '@/modules/marketing/marketingStorage';
import { marketingStoreChunk } from '@/modules/marketing/marketingStoreChunk';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen, type ScreenName } from '@/modules/navigation/screenNames';
import { quizStoreChunk } from '@/modules/quiz/quizStoreChunk';
import { loadTourAnswerThunk, waitForAnswersSave } from '@/modules/quiz/quizThunks';
import { HUB_NEW_FOR_YOU_ID } from '@/records/hubs';
import { sendMessage } from '@/reporting';
import { getStoreValue, globalStorage, store, type Thunk } from '@/store';
import { showAlertNotification } from '@/ui';
import { leaveTour } from './leaveTour';
import { tourInstallScreenStoreChunk } from './tourInstallScreenStoreChunk';
import { stepsThatEndTour, TOUR_QUIZ_THIRD_SCREEN, TourSteps } from './tourSteps';

const { actions, props } = tourInstallScreenStoreChunk;

/** Delay in ms after the tour, so that the app appears before anything covers it. */
const closeDelay = 1000;

export interface TourParams {
  step?: number;
  routeName?: ScreenName | '';
  source?: string;
}

/** Sets where the tour starts. Without parameters, it continues where it last stopped. */
export function applyTourRouteParams({ step = -1, routeName = '', source }: TourParams) {
  if (step < 0 && !routeName && !source) return;
  const isPreferencesUpdate = step === TourSteps.UPDATE_QUIZ_STEP;
  store.dispatch(quizStoreChunk.actions.setPartialFieldsCustom({ isUpdateMode: isPreferencesUpdate, quizStep: 0 }));
  store.dispatch(actions.setPartialFieldsCustom({ routeName, routeSource: source ?? null, isPreferencesUpdate }));
  if (step >= 0) store.dispatch(actions.setStep(step));
  // The user may have changed their answers on another device.
  if (isPreferencesUpdate) void store.dispatch(loadTourAnswerThunk());
}

export function goToNextTourStep() {
  if (stepsThatEndTour.includes(getStoreValue(props.getStep))) store.dispatch(onCloseTourThunk());
  else store.dispatch(actions.setNextStep());
}

/** Shows a toast that says whether the service has saved the new answers. */
async function showUpdateResult() {
  const [isSaved] = await Promise.all([waitForAnswersSave(), wait(closeDelay)]);
  showAlertNotification({ title: translate(isSaved ? 'preferences.title' : 'preferences.not_saved') });
}

function endPreferencesUpdate() {
  const routeName = getStoreValue(props.getRouteName);
  leaveTour();
  if (routeName) {
    NavigationService.navigate(routeName, { hubId: HUB_NEW_FOR_YOU_ID, title: translate('hub_new_for_you.title') });
  }
  void showUpdateResult();
}

function endFirstTour() {
  if (getStoreValue(getNotificationSubscribeStatus) === null) return NavigationService.navigate(Screen.notifications);
  leaveTour();
  // Otherwise, the Scores tab would open the sign-in at once. If the user closed it within the delay, it would reopen.
  globalStorage.set('authShowedAfterMigration', true);
  setTimeout(inviteToSignIn, closeDelay);
}

export const onCloseTourThunk = (): Thunk => (dispatch, getState) => {
  try {
    const state = getState();
    if (!authStoreChunk.props.getIsModalInTour(state)) return;
    // Store this first, because the dispatches below trigger effects that check whether the first tour is over.
    marketingStorage.set('tourInstallshown', true);
    globalStorage.set('isDeepLinkEnabled', true);
    dispatch(authStoreChunk.actions.setIsModalInTour(false));

    const { id } = quizStoreChunk.props.getAbQuizData(state);
    if (id && props.getStep(state) >= TOUR_QUIZ_THIRD_SCREEN) {
      void dispatch(registerExperiments({ ids: [id], action: 'close_tour', category: '' }));
    }

    dispatch(marketingStoreChunk.actions.setIsHubsEnabled(true));
    if (props.getIsPreferencesUpdate(state)) endPreferencesUpdate();
    else endFirstTour();
    setTimeout(() => dispatch(quizStoreChunk.actions.resetTourStep()), closeDelay);
  } catch (error) {
    sendMessage('onCloseTourThunk', error);
  }
};
