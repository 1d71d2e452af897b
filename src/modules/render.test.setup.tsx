import type { ReactNode } from 'react';
import { NavigationContainer } from '@react-navigation/native';
import { render } from '@testing-library/react';
import { store, StoreProvider } from '@/store';
import { SafeAreaProvider } from '@/ui';
import { NavigationService } from './navigation/NavigationService';
import { type ScreenEntry, StackNavigator } from './navigation/StackNavigator';

/** For tests: draws a component with what the app has around all of its own. */
export const renderInApp = (component: ReactNode) =>
  render(component, {
    wrapper: ({ children }) => (
      <StoreProvider store={store}>
        <SafeAreaProvider>{children}</SafeAreaProvider>
      </StoreProvider>
    ),
  });

/** A stack that opens with the first of these screens, and what stands above it. */
export const renderScreens = (screens: ScreenEntry[], overlay?: ReactNode) =>
  renderInApp(
    <>
      <NavigationContainer ref={NavigationService.setContainer}>
        <StackNavigator screens={screens} />
      </NavigationContainer>
      {overlay}
    </>,
  );
