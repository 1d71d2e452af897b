import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { TourSteps } from './tourSteps';

const sourceByRoute = { [Screen.profile]: 'Quiz update: Profile', [Screen.hubMain]: 'Quiz update: Hub' };

/** Lets the user change their answers to the tour's questions, and opens `routeName` afterwards. */
export const openPreferencesUpdate = (routeName: keyof typeof sourceByRoute) =>
  NavigationService.navigate(Screen.tourInstall, {
    screen: Screen.tourInstall,
    params: { step: TourSteps.UPDATE_QUIZ_STEP, routeName, source: sourceByRoute[routeName] },
  });
