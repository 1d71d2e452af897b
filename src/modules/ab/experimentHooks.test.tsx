/*
 * Checks what the experiment hooks return and which participations they report, and how
 * `UpdateSession` times its requests. The hooks read the real store through `wrapper`, so a test
 * changes a variation by dispatching and then reads the hook's new result. Reported events land in
 * the `reportEvent` mock, which is registered once for the whole module and cleared before each
 * test. Session requests are counted in the log of the test service.
 */
import type { ReactNode } from 'react';
import { act, render, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { abStoreChunk, platform, systemStoreChunk } from '@/core';
import { prepareApp } from '@/modules/app.test.setup';
import { setEventReporter } from '@/reporting';
import { resetStoreState, store, StoreProvider } from '@/store';
import { callTestControl, getLoggedRequests } from '../../../service/testClient';
import {
  useIsAutogradeAcquisitionExp,
  useIsQuizExp,
  useIsRebrandingExp,
  useIsTourUpdateExp,
  useIsTranslateExp,
  usePracticeModeFeatureFlag,
} from './experimentFlags';
import { UpdateSession } from './UpdateSession';

prepareApp();
const { actions } = abStoreChunk;
const reportEvent = vi.fn();
setEventReporter(reportEvent);
const wrapper = ({ children }: { children: ReactNode }) => <StoreProvider store={store}>{children}</StoreProvider>;
/**
 * `act` makes a mounted hook render again with the new variation before the next line reads its
 * result.
 */
const setVariation = (id: number, variation: number) =>
  act(() => void store.dispatch(actions.setExperiments([{ id, name: '', variation, file: null }])));
/**
 * The reporter gets the event's name first and its parameters second; the experiment's id is the
 * parameter `value`.
 */
const getReportedIds = () => reportEvent.mock.calls.map(([, { value }]) => value);

beforeEach(async () => {
  await callTestControl('reset', {});
  store.dispatch(resetStoreState());
  // This flag lies outside the store, so `resetStoreState` doesn't restore it after the test for
  // tablets.
  platform.isTablet = false;
  reportEvent.mockClear();
});
afterEach(() => void vi.useRealTimers());

/**
 * The table calls its hooks with `undefined`. These two wrappers fix the argument where a case
 * needs a definite one.
 */
const usePracticePromotion = () => useIsAutogradeAcquisitionExp(true);
const useRebrandingSilently = () => useIsRebrandingExp(false);

// The first expected value is for a store without the experiment, the other three are for
// variations 1, 2 and 3. Practice mode accepts any variation but 0, its promotion 2 and above, and
// the others exactly 2. Where a hook has one id per platform, the table uses the one for `isIos`
// being false.
test.each([
  {
    name: 'practice mode',
    id: 5236,
    hook: usePracticeModeFeatureFlag,
    expectedValues: [false, true, true, true],
    reportedIds: [],
  },
  {
    name: 'the promotion of practice mode',
    id: 4876,
    hook: usePracticePromotion,
    expectedValues: [false, false, true, true],
    reportedIds: [4876],
  },
  {
    name: 'the tour after an app update',
    id: 5026,
    hook: useIsTourUpdateExp,
    expectedValues: [false, false, true, false],
    reportedIds: [5026],
  },
  {
    name: 'the new design of the tour',
    id: 5362,
    hook: useIsRebrandingExp,
    expectedValues: [false, false, true, false],
    reportedIds: [5362],
  },
  {
    name: 'the new design of the tour (without participation)',
    id: 5362,
    hook: useRebrandingSilently,
    expectedValues: [false, false, true, false],
    reportedIds: [],
  },
])(
  'the hook for $name returns the right value for each variation, and only reports participation if it should',
  ({ id, hook, expectedValues, reportedIds }) => {
    // `undefined` lets the default of `shouldRegister` apply, which is true.
    const { result } = renderHook(() => hook(undefined), { wrapper });
    const values = [result.current];
    for (const variation of [1, 2, 3]) {
      setVariation(id, variation);
      values.push(result.current);
    }
    expect(values).toEqual(expectedValues);
    // The hook has rendered for several variations by now, yet reports at most once, because its
    // effect depends on the id and on whether reporting is enabled, not on the variation.
    expect(getReportedIds()).toEqual(reportedIds);
  },
);

test('practice mode is not promoted on tablets', () => {
  // Variation 2 would give true on a phone. The argument `false` below merely turns off the report
  // and has no influence on the result.
  platform.isTablet = true;
  setVariation(4876, 2);
  expect(renderHook(() => useIsAutogradeAcquisitionExp(false), { wrapper }).result.current).toBe(false);
});

test('participation in the quiz experiment is reported once, when a page with `isInitTest` opens', () => {
  const { rerender } = renderHook((isInitTest: boolean) => useIsQuizExp({ idExp: 9, isInitTest }), {
    wrapper,
    initialProps: false,
  });
  expect(getReportedIds()).toEqual([]);
  rerender(true);
  // A second render with the same values doesn't run the effect again, so the id 9 is reported
  // once.
  rerender(true);
  expect(getReportedIds()).toEqual([9]);
});

test('users whose language is English don’t take part in the translation experiment', () => {
  renderHook(useIsTranslateExp, { wrapper });
  expect(getReportedIds()).toEqual([]);
});

test('an analytics session starts once the app is online, and is only renewed in the foreground', async () => {
  const getRequestCount = async () => (await getLoggedRequests('/v2/analytics/session')).length;
  const expectRequestCount = (count: number) => vi.waitFor(async () => expect(await getRequestCount()).toBe(count));
  const dispatch = (action: Parameters<typeof store.dispatch>[0]) => act(async () => void store.dispatch(action));
  const { setAppState, setNetwork } = systemStoreChunk.actions;

  // Replaces the interval functions alone. Requests and other code that uses `setTimeout` keep
  // running in real time.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  render(<UpdateSession />, { wrapper });
  await expectRequestCount(0);
  // There is no session yet, so the change to online makes the effect request one at once.
  await dispatch(setNetwork({ isConnected: true, type: 'wifi' }));
  await expectRequestCount(1);

  // The interval starts when the session is in the store. Its 600 s are 600,000 ms, so 599,000 ms
  // bring no request and 1000 ms more bring the second. `vi.waitFor` also moves fake timers
  // slightly at each check, which the margin of a second absorbs.
  await vi.waitFor(() => expect(abStoreChunk.props.getSession(store.getState()).expireDuration).toBe(600));
  await act(() => vi.advanceTimersByTimeAsync(599_000));
  await expectRequestCount(1);
  await act(() => vi.advanceTimersByTimeAsync(1000));
  await expectRequestCount(2);

  // Leaving the foreground clears the interval, so ten periods pass without a request. The return
  // starts a full new period, and 599 s of it are still too few.
  await dispatch(setAppState('background'));
  await act(() => vi.advanceTimersByTimeAsync(6_000_000));
  await dispatch(setAppState('active'));
  await act(() => vi.advanceTimersByTimeAsync(599_000));
  await expectRequestCount(2);
});
