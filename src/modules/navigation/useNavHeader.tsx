import { useLayoutEffect } from 'react';
import { useNavigation } from '@react-navigation/native';
import { NavHeader, type NavHeaderProps } from './NavHeader';

/** Gives a screen the app's header, with the way back and a title. */
export const useNavHeader = (headerTitle?: string) => useCustomNavHeader({ headerTitle, noNotifications: true });

/** The same with other buttons. Keep their handlers the same from draw to draw: each new one sets the header anew. */
export function useCustomNavHeader(props: NavHeaderProps) {
  const navigation = useNavigation();
  const { tab, headerTitle, isSongBook, showMorePopup, noNotifications, onResetPress, testID } = props;
  useLayoutEffect(() => {
    const look = { tab, headerTitle, isSongBook, showMorePopup, noNotifications, onResetPress, testID };
    navigation.setOptions({ headerShown: true, header: () => <NavHeader {...look} /> });
  }, [navigation, tab, headerTitle, isSongBook, showMorePopup, noNotifications, onResetPress, testID]);
}
