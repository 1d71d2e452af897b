import { useCallback } from 'react';
import { useAppNavigation, useFocusEffect } from '@/modules/navigation/navigationHooks';

/** Closes its screen. Waits until the screen has the focus, because going back always closes the top screen. */
export function CloseScreenOnFocus() {
  const { goBack } = useAppNavigation();
  useFocusEffect(useCallback(() => goBack(), [goBack]));
  return null;
}
