import type { ReactNode } from 'react';
import { NavigationContainer } from '@react-navigation/native';
import { render } from '@testing-library/react';
import { store, StoreProvider } from '@/store';
import { SafeAreaProvider } from '@/ui';
import { NavigationService } from './navigation/NavigationService';
import { type ScreenEntry, StackNavigator } from './navigation/StackNavigator';

/** Renders a component inside the providers for the store and the safe area. */
export const renderInApp = (component: ReactNode) =>
  render(component, {
    wrapper: ({ children }) => (
      <StoreProvider store={store}>
        <SafeAreaProvider>{children}</SafeAreaProvider>
      </StoreProvider>
    ),
  });

/** Renders a stack navigator that opens the first of these screens, with an optional overlay on top. */
export const renderScreens = (screens: ScreenEntry[], overlay?: ReactNode) =>
  renderInApp(
    <>
      <NavigationContainer ref={NavigationService.setContainer}>
        <StackNavigator screens={screens} />
      </NavigationContainer>
      {overlay}
    </>,
  );
