import type { ScreenName } from '@/modules/navigation/screenNames';
import { createExtendedStoreChunk, useInjectStoreChunk } from '@/store';
import { getNextTourStep, TourSteps } from './tourSteps';

const initialState = {
  step: TourSteps.FIRST_TOUR_SCREEN as number,
  /** Screen to open after an update of the preferences. */
  routeName: '' as ScreenName | '',
  routeSource: null as string | null,
  /**
   * Whether the user is updating their preferences. The quiz's `isUpdateMode` doesn't show that, because it's also true
   * if the saved answers don't fit the quiz.
   */
  isPreferencesUpdate: false,
};

export const tourInstallScreenStoreChunk = createExtendedStoreChunk('tourInstall')({
  owner: 'screen',
  initialState,
  actions: {
    setPartialFieldsCustom: (fields: Partial<typeof initialState>) => fields,
    setNextStep: (_: void, { step }) => ({ step: getNextTourStep(step) }),
  },
});

export const useLoadTourInstallScreenStore = () => useInjectStoreChunk(tourInstallScreenStoreChunk, 'screens');
