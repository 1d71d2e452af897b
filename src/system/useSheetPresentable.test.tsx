/*
 * Runs the hook in a screen of a real stack navigator and drives it with app events and
 * navigation. The mock `present` counts the openings: 1 after the first event, still 1 while the
 * sheet is open or the screen is covered, 2 after an event on the uncovered screen, and still 2
 * once everything is unmounted.
 */
import { createRef } from 'react';
import { NavigationContainer, type NavigationContainerRef, type ParamListBase } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, render } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { appEventsEmitter } from './appEventsEmitter';
import { useSheetPresentable } from './useSheetPresentable';

const Stack = createNativeStackNavigator();

test('a sheet opens once on its event, and ignores events while another screen covers it', () => {
  const present = vi.fn();
  let close = () => {};
  function Score() {
    const { setPresent, sheetRef } = useSheetPresentable('presentScoreMixer');
    // No real sheet is rendered, so the ref is filled by hand while rendering, before the hook's
    // effect reads it.
    sheetRef.current = { present, dismiss: vi.fn() };
    close = () => setPresent(false);
    return null;
  }
  const navigation = createRef<NavigationContainerRef<ParamListBase>>();
  const { unmount } = render(
    <NavigationContainer ref={navigation}>
      <Stack.Navigator>
        <Stack.Screen name="Score" component={Score} />
        <Stack.Screen name="Other">{() => null}</Stack.Screen>
      </Stack.Navigator>
    </NavigationContainer>,
  );
  const emitEvent = () => act(() => appEventsEmitter.emit('presentScoreMixer'));

  emitEvent();
  emitEvent();
  expect(present).toHaveBeenCalledTimes(1);
  // Sets the state back to false. Otherwise the next events would change nothing, and the check
  // below would pass even if the hook ignored focus.
  act(close);

  act(() => navigation.current!.navigate('Other'));
  emitEvent();
  act(() => navigation.current!.goBack());
  // The event that came while the screen was covered isn't made up for after going back.
  expect(present).toHaveBeenCalledTimes(1);

  emitEvent();
  expect(present).toHaveBeenCalledTimes(2);
  unmount();
  emitEvent();
  expect(present).toHaveBeenCalledTimes(2);
});
