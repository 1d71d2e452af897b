/*
 * Mounts a real stack of two screens and follows one visit: the first render, a change of params,
 * another screen on top, and the way back. `Activity` records what the hooks give it on each
 * render, so a single test can check values, events and object identity.
 */
import { Text } from 'react-native';
import { NavigationContainer } from '@react-navigation/native';
import { act, render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import {
  useAppNavigation,
  useAppRoute,
  useNavigationListeners,
  withNavigation,
  type WithNavigationProps,
} from './navigationHooks';
import { Screen } from './screenNames';
import { StackNavigator } from './StackNavigator';

test('the navigation hooks return the params and always the same navigation object, and report focus and blur', async () => {
  const [onFocus, onBlur] = [vi.fn(), vi.fn()];
  // Holds one entry per distinct object, so its size tells whether the object stayed the same
  // across renders.
  const navigationObjects = new Set<ReturnType<typeof useAppNavigation>>();
  const RouteName = withNavigation(({ route }: WithNavigationProps) => <Text>Name: {route.name}</Text>);

  function Activity() {
    const params = useAppRoute<{ unread: number }>();
    navigationObjects.add(useAppNavigation());
    useNavigationListeners(onFocus, onBlur);
    return (
      <>
        <Text>Params: {JSON.stringify(params)}</Text>
        <RouteName />
        <RouteName route={{ key: '', name: 'given' }} />
      </>
    );
  }
  const screens = [
    { name: Screen.activity, component: Activity },
    { name: Screen.comments, component: () => null },
  ];
  render(
    <NavigationContainer>
      <StackNavigator screens={screens} />
    </NavigationContainer>,
  );
  // The screen was opened without params, and `useAppRoute` turns undefined into an empty object.
  expect(screen.getByText('Params: {}')).toBeTruthy();
  // `withNavigation` spreads the given props after those from the hooks, so the second `RouteName`
  // shows "given".
  expect(screen.getAllByText(/^Name: /).map(({ textContent }) => textContent)).toEqual([
    'Name: Activity',
    'Name: given',
  ]);

  const [navigation] = navigationObjects;
  act(() => navigation!.setParams({ unread: 2 }));
  expect(screen.getByText('Params: {"unread":2}')).toBeTruthy();
  act(() => navigation!.navigate(Screen.comments));
  expect(onBlur).toHaveBeenCalledOnce();
  act(() => navigation!.goBack());
  // Once when the screen first appeared, and once on the return from the comments.
  expect(onFocus).toHaveBeenCalledTimes(2);
  // Checked last, after `setParams` has made the screen render again.
  expect(navigationObjects.size).toBe(1);
});
