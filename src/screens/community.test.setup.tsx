import { act, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { beforeEach, vi } from 'vitest';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen, type ScreenName } from '@/modules/navigation/screenNames';
import type { ScreenEntry } from '@/modules/navigation/StackNavigator';
import { quizStoreChunk } from '@/modules/quiz/quizStoreChunk';
import { renderScreens } from '@/modules/render.test.setup';
import { startAnew } from '@/modules/score/scoreApp.test.setup';
import { setEventReporter } from '@/reporting';
import { createStoreChunkManager, store } from '@/store';
import { control } from '../../service/testClient';

createStoreChunkManager(store).injectChunk({ storeChunk: quizStoreChunk, treeKey: 'modules' });

const reported = vi.fn();
beforeEach(async () => {
  await startAnew();
  setEventReporter(reported.mockClear());
});

/** The parameters of each event of this title. */
export const getEvents = (title: string) =>
  reported.mock.calls.filter(([other]) => other === title).map(([, params]) => params as unknown);

export const press = async (name: string | RegExp) => userEvent.click(await screen.findByRole('button', { name }));
export const prepare = (rule: object) => control('next', rule);

/** The query and the form of each request that went there. */
export async function getSent(method: string, path: string) {
  const { body } = await control(`requests?method=${method}&path=/v2${path}`);
  return (body.requests as { query: object; form: object }[]).map(({ query, form }) => ({ ...query, ...form }));
}

const Blank = () => null;

/** Opens a screen above an empty one. The screens that it leads to are empty too. */
export async function openScreen(name: ScreenName, component: ScreenEntry['component'], params?: object) {
  const others = [Screen.browseMain, Screen.score, Screen.comments, Screen.profileMain, Screen.userSetting];
  renderScreens([
    ...others.filter((other) => other !== name).map((other) => ({ name: other, component: Blank })),
    { name, component },
  ]);
  await screen.findByTestId(Screen.browseMain);
  act(() => NavigationService.navigate(name, params));
}
