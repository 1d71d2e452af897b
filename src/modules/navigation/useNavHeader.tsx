import { useLayoutEffect } from 'react';
import { useNavigation } from '@react-navigation/native';
import { NavHeader } from './NavHeader';

/** Gives a screen the app's header: with the logo and the bell on a tab, else with the way back and a title. */
export function useNavHeader(headerTitle?: string, tab = false, headerShown = true) {
  const navigation = useNavigation();
  useLayoutEffect(() => {
    const header = () => <NavHeader headerTitle={headerTitle} tab={tab} noNotifications={!tab} />;
    navigation.setOptions({ headerShown, header });
  }, [navigation, headerTitle, tab, headerShown]);
}
