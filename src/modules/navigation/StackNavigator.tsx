import { type ComponentType, memo } from 'react';
import { createNativeStackNavigator, type NativeStackNavigationOptions } from '@react-navigation/native-stack';
import { pushOnNavigate } from './pushOnNavigate';
import { screenLayout } from './ScreenLayout';
import type { ScreenName } from './screenNames';

export { createNativeStackNavigator as createStackNavigator } from '@react-navigation/native-stack';

export interface ScreenEntry {
  name: ScreenName;
  /** Its own `navigationOptions` hold where the entry has none. */
  component: ComponentType & { navigationOptions?: NativeStackNavigationOptions };
  options?: NativeStackNavigationOptions;
}

interface Props {
  /** For every screen; those of an entry come on top. */
  screenOptions?: NativeStackNavigationOptions;
  /** The first one opens first. */
  screens: ScreenEntry[];
}

const Stack = createNativeStackNavigator();

/** A stack of screens drawn from a list. */
export const StackNavigator = memo(function StackNavigator({ screenOptions, screens }: Props) {
  return (
    <Stack.Navigator screenOptions={screenOptions} screenLayout={screenLayout} UNSTABLE_router={pushOnNavigate}>
      {screens.map(({ name, component, options }) => (
        <Stack.Screen key={name} name={name} component={component} options={options ?? component.navigationOptions} />
      ))}
    </Stack.Navigator>
  );
});
