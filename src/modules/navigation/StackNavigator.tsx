import { type ComponentType, memo } from 'react';
import { createNativeStackNavigator, type NativeStackNavigationOptions } from '@react-navigation/native-stack';
import { pushOnNavigate } from './pushOnNavigate';
import { screenLayout } from './ScreenLayout';
import type { ScreenName } from './screenNames';

export { createNativeStackNavigator as createStackNavigator } from '@react-navigation/native-stack';

export interface ScreenEntry {
  name: ScreenName;
  /** Its `navigationOptions` are used if the entry has no `options`. */
  component: ComponentType & { navigationOptions?: NativeStackNavigationOptions };
  options?: NativeStackNavigationOptions;
}

interface Props {
  /** Options for all screens. The `options` of an entry override them. */
  screenOptions?: NativeStackNavigationOptions;
  /** The first one is the initial screen. */
  screens: ScreenEntry[];
}

const Stack = createNativeStackNavigator();

export const StackNavigator = memo(function StackNavigator({ screenOptions, screens }: Props) {
  return (
    <Stack.Navigator screenOptions={screenOptions} screenLayout={screenLayout} UNSTABLE_router={pushOnNavigate}>
      {screens.map(({ name, component, options }) => (
        <Stack.Screen key={name} name={name} component={component} options={options ?? component.navigationOptions} />
      ))}
    </Stack.Navigator>
  );
});
