import type { ScreenName } from '@/modules/navigation/screenNames';
import { createExtendedStoreChunk, useInjectStoreChunk } from '@/store';
import { getNextTourStep, TourSteps } from './tourSteps';

interface TourState {
  step: number;
  /** Screen to open after an update of the preferences. */
  routeName: ScreenName | '';
  routeSource: string | null;
  /**
   * Whether the user is updating their preferences. The quiz's `isUpdateMode` doesn't show that, because it's also true
   * if the saved answers don't fit the quiz.
   */
  isPreferencesUpdate: boolean;
  /** Whether the tour is the focused screen and hasn't ended yet. */
  isRunning: boolean;
}

const initialState: TourState = {
  step: TourSteps.FIRST_TOUR_SCREEN,
  routeName: '',
  routeSource: null,
  isPreferencesUpdate: false,
  isRunning: false,
};

export const tourInstallScreenStoreChunk = createExtendedStoreChunk('tourInstall')({
  owner: 'screen',
  initialState,
  actions: {
    setPartialFieldsCustom: (fields: Partial<TourState>) => fields,
    setNextStep: (_: void, { step }) => ({ step: getNextTourStep(step) }),
  },
});

export const useLoadTourInstallScreenStore = () => useInjectStoreChunk(tourInstallScreenStoreChunk, 'screens');
