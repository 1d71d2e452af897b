/*
 * Renders the debug screens in a stack together with the Debug button, and checks what they show,
 * copy and leave in the store. Each test starts with one analytics event and one request in the
 * log. Most steps are clicks, while the store and the navigation service are called directly to
 * switch logging on, to open the debug screen and to go back.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { Clipboard } from '@platform';
import { prepareApp } from '@/modules/app.test.setup';
import { debugStoreChunk } from '@/modules/debug/debugStoreChunk';
import { NavigationService } from '@/modules/navigation/NavigationService';
import type { ScreenEntry } from '@/modules/navigation/StackNavigator';
import { renderScreens } from '@/modules/render.test.setup';
import { getStoreValue, resetStoreState, store } from '@/store';
import DebugAnalyticsScreen from './DebugAnalyticsScreen';
import DebugApiScreen from './DebugApiScreen';
import { DebugButton } from './DebugButton';
import DebugEventScreen from './DebugEventScreen';
import DebugRequestScreen from './DebugRequestScreen';
import DebugScreen from './DebugScreen';

prepareApp();
const { actions, props } = debugStoreChunk;
/**
 * The spy has no replacement, so the real function still runs and the calls are merely recorded.
 */
const copyToClipboard = vi.spyOn(Clipboard, 'setString');

const HomeScreen = () => null;
const screens: ScreenEntry[] = [
  { name: 'App', component: HomeScreen },
  { name: 'Debug', component: DebugScreen },
  { name: 'DebugAnalytics', component: DebugAnalyticsScreen },
  { name: 'DebugEvent', component: DebugEventScreen },
  { name: 'DebugApi', component: DebugApiScreen },
  { name: 'DebugRequest', component: DebugRequestScreen },
];

const renderDebugScreens = () => renderScreens(screens, <DebugButton />);
const pressButton = (name: string | RegExp) => fireEvent.click(screen.getByRole('button', { name }));
const pressText = (text: string) => fireEvent.click(screen.getByText(text));

beforeEach(() => {
  // The reset has to come first, as it would also remove the entries added below.
  store.dispatch(resetStoreState());
  // `gone` has an undefined value, and a test below expects its key to be kept.
  store.dispatch(
    actions.setAnalytics([
      { title: 'Page View', time: '10:00:00.000', data: { event: 'Page View', auth: 'none', gone: undefined } },
    ]),
  );
  // The request has no body, so the request screen must not show a `body` row.
  store.dispatch(
    actions.setApi([
      {
        url: 'https://host/v2/a',
        time: '10:00:01.000',
        method: 'GET',
        status: 404,
        headers: '{"accept":"json"}',
        params: '{}',
      },
    ]),
  );
});

test('the Debug button appears while logging is on, and logging pauses while the debug screen is open', async () => {
  renderDebugScreens();
  expect(screen.queryByRole('button', { name: 'Debug' })).toBeNull();
  // Inside `act`, the rendered tree catches up with the store before the next query looks for the
  // button.
  act(() => void store.dispatch(actions.setIsEnabled(true)));
  pressButton('Debug');
  expect(getStoreValue(props.getIsEnabled)).toBe(false);
  await screen.findByText('Analytics: 1');
  act(() => void NavigationService.goBack());
  // Logging may resume a little after goBack returns, so the value is polled.
  await vi.waitFor(() => expect(getStoreValue(props.getIsEnabled)).toBe(true));
});

test('the parameters of an event can be copied one by one, as key, value or both', async () => {
  renderDebugScreens();
  act(() => NavigationService.navigate('Debug'));
  pressButton('Analytics: 1');
  pressText('Page View');
  await screen.findByText('"Page View"');
  pressText('event');
  pressText('"Page View"');
  // Each row has its own Copy button, and the rows are auth, event and gone, so the second from
  // the end belongs to `event`. Counting from the end ignores Copy buttons that come earlier in
  // the document.
  fireEvent.click(screen.getAllByRole('button', { name: 'Copy' }).at(-2)!);
  expect(copyToClipboard.mock.calls.map(([text]) => text)).toEqual(['event', '"Page View"', 'event: "Page View"']);
  // The keys come out in alphabetical order, although the event lists `event` first.
  expect(getStoreValue(props.getEvent)!.map(({ key }) => key)).toEqual(['auth', 'event', 'gone']);
  act(() => void NavigationService.goBack());
  await vi.waitFor(() => expect(getStoreValue(props.getEvent)).toBeNull());
});

test('the values of a request are copied without quotes, and "Reset" clears the log', async () => {
  renderDebugScreens();
  act(() => NavigationService.navigate('Debug'));
  pressButton('Api: 1');
  pressText('https://host/v2/a');
  await screen.findByText('"GET"');
  // The spy is shared by the tests, so calls recorded earlier have to be dropped before the exact
  // comparison.
  copyToClipboard.mockClear();
  pressText('"GET"');
  // The headers are already JSON text and are shown encoded once more, which puts a backslash
  // before each inner quote. Copying removes the quotes and leaves the backslashes.
  pressText(String.raw`"{\"accept\":\"json\"}"`);
  expect(copyToClipboard.mock.calls.map(([text]) => text)).toEqual(['GET', String.raw`{\accept\:\json\}`]);
  expect(screen.queryByText('body')).toBeNull();

  // Goes back twice, from the request to the list and from there to the debug screen. The strings
  // only name the steps.
  for (const _ of ['request', 'list']) act(() => void NavigationService.goBack());
  pressButton('Reset');
  expect(screen.getByText('Api: 0')).toBeTruthy();
});
