/** An empty app with the same libraries and nested navigators as ours, to measure what they cost by themselves. */

import { AppRegistry, FlatList, Text } from 'react-native';
import { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { Path, Svg } from 'react-native-svg';
import { Provider } from 'react-redux';
import { legacy_createStore as createStore } from 'redux';

const Tab = createBottomTabNavigator();
const Stack = createNativeStackNavigator();
/**
 * The state never matters here. The store exists so that `Provider` has something to pass down.
 */
const store = createStore(() => ({}));

const Icon = () => (
  <Svg width={24} height={24}>
    <Path d="M4 4h16v16H4z" />
  </Svg>
);
const Screen = () => <FlatList data={['Empty']} renderItem={({ item }) => <Text>{item}</Text>} />;
/**
 * Each of the five tabs gets its own stack through `Screens`. Together with the stacks of `Main`
 * and `EmptyApp`, a screen is thus inside three stacks and one tab navigator.
 */
const Tabs = () => (
  <Tab.Navigator screenOptions={{ headerShown: false, tabBarIcon: Icon }}>
    {['One', 'Two', 'Three', 'Four', 'Five'].map((name) => (
      <Tab.Screen key={name} name={name} component={Screens} />
    ))}
  </Tab.Navigator>
);
/**
 * The only navigator here that keeps its header, so the cost of one header is included.
 */
const Screens = () => (
  <Stack.Navigator>
    <Stack.Screen name="Screen" component={Screen} />
  </Stack.Navigator>
);
const Main = () => (
  <Stack.Navigator screenOptions={{ headerShown: false }}>
    <Stack.Screen name="Tabs" component={Tabs} />
  </Stack.Navigator>
);

/**
 * The navigators must be inside `NavigationContainer`, which holds their state. Changing the
 * nesting changes what is measured.
 */
const EmptyApp = () => (
  <SafeAreaProvider>
    <Provider store={store}>
      <NavigationContainer>
        <Stack.Navigator screenOptions={{ headerShown: false }}>
          <Stack.Screen name="Main" component={Main} />
        </Stack.Navigator>
      </NavigationContainer>
    </Provider>
  </SafeAreaProvider>
);

// Registration has to come first, because `runApplication` looks the app up by this name. The page
// must already contain the element `root`.
AppRegistry.registerComponent('EmptyApp', () => EmptyApp);
AppRegistry.runApplication('EmptyApp', { rootTag: document.getElementById('root') });
