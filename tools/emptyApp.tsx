/** What the libraries of the first screen cost by themselves: one tab, one screen, one text. */
import { AppRegistry, FlatList, Text } from 'react-native';
import { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { Provider } from 'react-redux';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { Path, Svg } from 'react-native-svg';
import { legacy_createStore as createStore } from 'redux';

const Tab = createBottomTabNavigator();
const Stack = createNativeStackNavigator();
const store = createStore(() => ({}));

const Icon = () => (
  <Svg width={24} height={24}>
    <Path d="M4 4h16v16H4z" />
  </Svg>
);
const Screen = () => <FlatList data={['Empty']} renderItem={({ item }) => <Text testID="score-row">{item}</Text>} />;
const Screens = () => (
  <Stack.Navigator>
    <Stack.Screen name="Screen" component={Screen} />
  </Stack.Navigator>
);

const EmptyApp = () => (
  <SafeAreaProvider>
    <Provider store={store}>
      <NavigationContainer>
        <Tab.Navigator screenOptions={{ headerShown: false, tabBarIcon: Icon }}>
          <Tab.Screen name="Tab" component={Screens} />
        </Tab.Navigator>
      </NavigationContainer>
    </Provider>
  </SafeAreaProvider>
);

AppRegistry.registerComponent('EmptyApp', () => EmptyApp);
AppRegistry.runApplication('EmptyApp', { rootTag: document.getElementById('root') });
