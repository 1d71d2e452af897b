import { useLayoutEffect } from 'react';
import { useNavigation } from '@react-navigation/native';
import { NavHeader, type NavHeaderProps } from './NavHeader';

/** Gives a screen the app's header, with a back button and a title. */
export const useNavHeader = (headerTitle?: string) => useCustomNavHeader({ headerTitle, noNotifications: true });

/** Gives a screen a header with other buttons. Memoize their handlers: each new function replaces the header. */
export function useCustomNavHeader(props: NavHeaderProps) {
  const navigation = useNavigation();
  const { tab, headerTitle, isSongBook, showMorePopup, noNotifications, onResetPress, testID } = props;
  useLayoutEffect(() => {
    const headerProps = { tab, headerTitle, isSongBook, showMorePopup, noNotifications, onResetPress, testID };
    navigation.setOptions({ headerShown: true, header: () => <NavHeader {...headerProps} /> });
  }, [navigation, tab, headerTitle, isSongBook, showMorePopup, noNotifications, onResetPress, testID]);
}
