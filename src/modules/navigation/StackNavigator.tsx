import { type ComponentType, memo, type ReactElement } from 'react';
import { StyleSheet, View } from 'react-native';
import { createNativeStackNavigator, type NativeStackNavigationOptions } from '@react-navigation/native-stack';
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

/** Tests find a screen by its route's name. */
const ScreenLayout = ({ route, children }: { route: { name: string }; children: ReactElement }) => (
  <View testID={route.name} style={styles.screen}>
    {children}
  </View>
);

/** A stack of screens drawn from a list. */
export const StackNavigator = memo(function StackNavigator({ screenOptions, screens }: Props) {
  return (
    <Stack.Navigator screenOptions={screenOptions} screenLayout={ScreenLayout}>
      {screens.map(({ name, component, options }) => (
        <Stack.Screen key={name} name={name} component={component} options={options ?? component.navigationOptions} />
      ))}
    </Stack.Navigator>
  );
});

const styles = StyleSheet.create({ screen: { flex: 1 } });
