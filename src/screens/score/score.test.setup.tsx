/*
 * Gives tests of the score screen a small navigable app. Importing it prepares the app once, and
 * openApp then renders the screens and returns the render result together with helpers to open a
 * score, go back and read the current route.
 */
import { act } from '@testing-library/react';
import { prepareApp } from '@/modules/app.test.setup';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { renderScreens } from '@/modules/render.test.setup';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import ScoreScreenContainer from './ScoreScreenContainer';

prepareApp();

const Empty = () => null;

/** Renders an empty list, above which score screens and an empty comments screen can open. */
export const openApp = () => ({
  ...renderScreens([
    { name: Screen.browse, component: Empty },
    { name: Screen.score, component: ScoreScreenContainer },
    { name: Screen.comments, component: Empty },
  ]),
  push: (score: ScoreRecord, isDeepLink = false) =>
    act(() => NavigationService.navigate(Screen.score, { score, isDeepLink })),
  // The void drops the return value, so act treats the callback as synchronous.
  goBack: () => act(() => void NavigationService.goBack()),
  getRouteName: () => NavigationService.getEventSource().routeName,
});
