import type { ScreenName } from '@/modules/navigation/screenNames';
import { createExtendedStoreChunk, useInjectStoreChunk } from '@/store';
import { getNextTourStep, TourSteps } from './tourSteps';

interface TourState {
  step: number;
  /** Where a preferences update leads afterwards. */
  routeName: ScreenName | '';
  routeSource: string | null;
  /** How the tour was opened. The quiz's own `isUpdateMode` can't tell: saved answers that don't fit set it too. */
  isPreferencesUpdate: boolean;
  /** The tour is in front and hasn't ended yet. */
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
