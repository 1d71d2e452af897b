import { useEffect } from 'react';
import { authStoreChunk, getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { Screen } from '@/modules/navigation/screenNames';
import { createStackNavigator } from '@/modules/navigation/StackNavigator';
import { getStoreValue, useActions, useValues } from '@/store';
import { RecaptchaContainer } from './controls/RecaptchaContainer';
import { AuthEmailLoginScreen } from './signUp/AuthEmailLoginScreen';
import { AuthPasswordScreen } from './signUp/AuthPasswordScreen';
import { KoreanPrivacyComplianceScreen } from './signUp/KoreanPrivacyComplianceScreen';

const authStack = [
  { name: 'AuthEmailLoginScreen', component: AuthEmailLoginScreen },
  { name: Screen.AuthPasswordScreen, component: AuthPasswordScreen },
  { name: Screen.KoreanPrivacyComplianceScreen, component: KoreanPrivacyComplianceScreen },
];

const Stack = createStackNavigator();
const screenOptions = { headerBackButtonDisplayMode: 'minimal' } as const;

/**
 * Sign-up screens: email and user name, password, consents. Users who sign up with a provider, such as Google, only see
 * the consents.
 */
export default function AuthStackScreen() {
  const [isModalVisible] = useValues([authStoreChunk.props.getIsVisible]);
  const { setModalAction, setSignUp } = useActions(authStoreChunk.actions);
  useEffect(
    () => () => {
      setSignUp({});
      // If the user leaves without signing in, drop the action that they wanted to sign in for.
      if (!getStoreValue(getIsAuthorized)) setModalAction(null);
    },
    [setModalAction, setSignUp],
  );

  return (
    <>
      <Stack.Navigator screenOptions={screenOptions}>
        {authStack.map(({ name, component }) => (
          <Stack.Screen key={name} name={name} component={component} />
        ))}
      </Stack.Navigator>
      {!isModalVisible && <RecaptchaContainer />}
    </>
  );
}
