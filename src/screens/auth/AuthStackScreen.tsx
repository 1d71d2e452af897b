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

/** The sign-up on screens of its own: address and name, password, consents. Provider accounts open it on the last one. */
export function AuthStackScreen() {
  const [isModalVisible] = useValues([authStoreChunk.props.getIsVisible]);
  const { setModalAction, setSignUp } = useActions(authStoreChunk.actions);
  useEffect(
    () => () => {
      setSignUp({});
      // Who goes back doesn't want any more what they were to sign in for.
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
