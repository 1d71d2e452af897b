import { act } from '@testing-library/react';
import { prepareApp } from '@/modules/app.test.setup';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { renderScreens } from '@/modules/render.test.setup';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { ScoreScreenContainer } from './ScoreScreenContainer';

prepareApp();

const List = () => null;

/** A list with score screens above it, and the comments, which are empty. */
export const openApp = () => ({
  ...renderScreens([
    { name: Screen.browse, component: List },
    { name: Screen.score, component: ScoreScreenContainer },
    { name: Screen.comments, component: List },
  ]),
  push: (score: ScoreRecord, isDeepLink = false) =>
    act(() => NavigationService.navigate(Screen.score, { score, isDeepLink })),
  goBack: () => act(() => void NavigationService.goBack()),
  getRouteName: () => NavigationService.getEventSource().routeName,
});
