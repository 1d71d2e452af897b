import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { TourSteps } from './tourSteps';

const sources = { [Screen.profile]: 'Quiz update: Profile', [Screen.hubMain]: 'Quiz update: Hub' };

/** Lets the user change their answers to the tour's questions, and opens `routeName` afterwards. */
export const openPreferencesUpdate = (routeName: keyof typeof sources) =>
  NavigationService.navigate(Screen.tourInstall, {
    screen: Screen.tourInstall,
    params: { step: TourSteps.UPDATE_QUIZ_STEP, routeName, source: sources[routeName] },
  });
