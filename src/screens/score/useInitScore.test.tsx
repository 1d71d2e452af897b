import { createRef } from 'react';
import {
  type NavigationContainerRef,
  NavigationContainer,
  type ParamListBase,
  StackActions,
} from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, render } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { clearCalls, getCalls } from '@platform/deviceHooks';
import { changeScreenKeepAwakeStatus } from '@/legacy/settings';
import { prepareApp } from '@/modules/app.test.setup';
import { store, StoreProvider } from '@/store';
import { useInitScore } from './useInitScore';

prepareApp();
const Stack = createNativeStackNavigator();
const navigation = createRef<NavigationContainerRef<ParamListBase>>();

function Score() {
  useInitScore();
  return null;
}

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const go = (action: Parameters<NavigationContainerRef<ParamListBase>['dispatch']>[0]) =>
  act(() => navigation.current!.dispatch(action));
const wait = (time: number) => act(() => void vi.advanceTimersByTime(time));
const getLast = (api: string) => getCalls().findLast((call) => call.api.startsWith(api));
const getTurning = () => getLast('Orientation.')?.api.split('.')[1];

test('a score in front may be turned and keeps the display on while the user wants that, whatever was open above it', () => {
  render(
    <StoreProvider store={store}>
      <NavigationContainer ref={navigation}>
        <Stack.Navigator>
          <Stack.Screen name="List">{() => null}</Stack.Screen>
          <Stack.Screen name="Score" component={Score} />
        </Stack.Navigator>
      </NavigationContainer>
    </StoreProvider>,
  );
  clearCalls();
  go(StackActions.push('Score'));
  wait(499);
  expect(getTurning()).toBeUndefined();
  wait(1);
  expect(getTurning()).toBe('unlockAllOrientations');

  go(StackActions.push('Score'));
  wait(1000);
  go(StackActions.pop());
  wait(2000);
  expect(getTurning()).toBe('unlockAllOrientations');
  expect(getLast('GeneralModule.keepAwake')?.args).toEqual([true]);

  act(() => void store.dispatch(changeScreenKeepAwakeStatus()));
  expect(getLast('GeneralModule.keepAwake')?.args).toEqual([false]);
  act(() => void store.dispatch(changeScreenKeepAwakeStatus()));
  expect(getLast('GeneralModule.keepAwake')?.args).toEqual([true]);

  go(StackActions.pop());
  wait(1000);
  expect(getTurning()).toBe('lockToPortrait');
  expect(getLast('GeneralModule.keepAwake')?.args).toEqual([false]);
});
