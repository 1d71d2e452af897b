import { createRef } from 'react';
import {
  type NavigationContainerRef,
  NavigationContainer,
  type ParamListBase,
  StackActions,
} from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, render } from '@testing-library/react';
import { prepareApp } from '@/modules/app.test.setup';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { store, StoreProvider } from '@/store';
import { ScoreScreenContainer } from './ScoreScreenContainer';

prepareApp();

const Stack = createNativeStackNavigator();

/** A list with score screens above it. */
export function openApp() {
  const navigation = createRef<NavigationContainerRef<ParamListBase>>();
  const app = render(
    <StoreProvider store={store}>
      <NavigationContainer ref={navigation}>
        <Stack.Navigator screenOptions={{ headerShown: false }}>
          <Stack.Screen name={Screen.browse}>{() => null}</Stack.Screen>
          <Stack.Screen name={Screen.score} component={ScoreScreenContainer} />
        </Stack.Navigator>
      </NavigationContainer>
    </StoreProvider>,
  );
  NavigationService.setContainer(navigation.current);
  const dispatch = (action: Parameters<NonNullable<typeof navigation.current>['dispatch']>[0]) =>
    act(() => navigation.current!.dispatch(action));
  return {
    ...app,
    push: (score: ScoreRecord, isDeepLink = false) => dispatch(StackActions.push(Screen.score, { score, isDeepLink })),
    goBack: () => act(() => navigation.current!.goBack()),
    getRouteName: () => navigation.current!.getCurrentRoute()?.name,
  };
}
