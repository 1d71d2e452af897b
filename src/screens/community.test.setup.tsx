import { act, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { beforeEach } from 'vitest';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen, type ScreenName } from '@/modules/navigation/screenNames';
import type { ScreenEntry } from '@/modules/navigation/StackNavigator';
import { renderScreens } from '@/modules/render.test.setup';
import { resetApp } from '@/modules/startedApp.test.setup';
import { callTestControl } from '../../service/testClient';

beforeEach(resetApp);

export const press = async (name: string | RegExp) => userEvent.click(await screen.findByRole('button', { name }));
export const prepareResponse = (rule: object) => callTestControl('next', rule);

const Empty = () => null;

/** Opens a screen on top of an empty one. Screens that open above it are empty, too. */
export async function openScreen(name: ScreenName, component: ScreenEntry['component'], params?: object) {
  const emptyScreenNames = [Screen.browseMain, Screen.score, Screen.comments, Screen.profileMain, Screen.userSetting];
  renderScreens([
    ...emptyScreenNames.filter((other) => other !== name).map((other) => ({ name: other, component: Empty })),
    { name, component },
  ]);
  await screen.findByTestId(Screen.browseMain);
  act(() => NavigationService.navigate(name, params));
}
