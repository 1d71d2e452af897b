/*
 * Runs the hooks of this folder in a test DOM and checks what they return or call back. Events
 * come from the `device` test hooks, a faked window resize or a store dispatch, mostly inside
 * `act`, so React has applied the updates before the assertions run.
 */
import { Keyboard, TextInput } from 'react-native';
import { act, render, renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { testHooks as device } from '@platform/testHooks';
import { prepareApp } from '@/modules/app.test.setup';
import { store, StoreProvider } from '@/store';
import {
  abStoreChunk,
  useAppState,
  useCheckingExperiment,
  useDidUpdate,
  useIsLandscape,
  useKeyboardListener,
  useWindowDimensions,
} from '.';

test('useDidUpdate calls back after a change, but not after the first render', () => {
  const callback = vi.fn();
  const { rerender } = renderHook(({ value }) => useDidUpdate(callback, [value]), { initialProps: { value: 1 } });
  expect(callback).not.toHaveBeenCalled();
  // An equal value must not trigger the callback, so of these two rerenders only the change from 1
  // to 2 counts.
  rerender({ value: 1 });
  rerender({ value: 2 });
  expect(callback).toHaveBeenCalledTimes(1);
});

test('useAppState reports each new state once', () => {
  const onChange = vi.fn();
  const { result } = renderHook(() => useAppState(onChange));
  // The second "inactive" equals the state that the hook already holds, so three events lead to
  // two calls.
  for (const state of ['inactive', 'inactive', 'active'] as const) act(() => device.appState(state));
  expect(onChange.mock.calls).toEqual([['inactive'], ['active']]);
  expect(result.current).toBe('active');
});

/**
 * Replaces the size getters of the root element first and fires `resize` after that, so listeners
 * that read the size during the event get the new one. The empty render only gives access to the
 * document.
 */
function resizeWindow(width: number, height: number) {
  const { documentElement: rootElement, defaultView } = render(null).container.ownerDocument;
  vi.spyOn(rootElement, 'clientWidth', 'get').mockReturnValue(width);
  vi.spyOn(rootElement, 'clientHeight', 'get').mockReturnValue(height);
  act(() => void defaultView!.dispatchEvent(new Event('resize')));
}

test('the window size and orientation are updated when the device rotates', () => {
  const { result } = renderHook(() => ({ ...useWindowDimensions(), isLandscape: useIsLandscape() }));
  resizeWindow(844, 390);
  expect(result.current).toEqual({ width: 844, height: 390, isLandscape: true });
  resizeWindow(390, 844);
  expect(result.current).toEqual({ width: 390, height: 844, isLandscape: false });
});

test('a portrait window doesn’t become landscape when a tall on-screen keyboard opens', () => {
  resizeWindow(390, 844);
  const { result } = renderHook(() => useIsLandscape());
  render(<TextInput autoFocus />);
  // At 390 × 340 the window is wider than tall, but its width hasn't changed, so it still counts
  // as portrait. The next resize also changes the width, to 700, and that counts as a turn.
  resizeWindow(390, 340);
  expect(result.current).toBe(false);
  resizeWindow(700, 340);
  expect(result.current).toBe(true);
});

test('useKeyboardListener reports whether the keyboard is open, and calls `onUnmount` when its component unmounts', async () => {
  const onUnmount = vi.fn();
  const { result, unmount } = renderHook(() => useKeyboardListener(onUnmount));
  act(() => device.keyboard(300));
  expect(result.current.isKeyboardVisible).toBe(true);
  act(() => device.keyboard(0));
  expect(result.current.isKeyboardVisible).toBe(false);
  expect(Keyboard.isVisible()).toBe(false);
  unmount();
  expect(onUnmount).toHaveBeenCalledTimes(1);
});

test.each([
  [undefined, 'control'],
  [1, 'control'],
  [2, 'new'],
  [3, 'control'],
])('for variation %s, useCheckingExperiment returns the %s variant', (variation, variant) => {
  prepareApp();
  const { result } = renderHook(() => useCheckingExperiment(2516, ['control', 'new']), {
    wrapper: ({ children }) => <StoreProvider store={store}>{children}</StoreProvider>,
  });
  // Variations count from 1: 2 selects the second name, "new". Without an experiment, or with 3,
  // which has no name in the list, the first name is expected.
  const experiments = variation ? [{ id: 2516, name: '', variation, file: null }] : [];
  act(() => void store.dispatch(abStoreChunk.actions.setExperiments(experiments)));
  expect(result.current).toBe(variant);
});
