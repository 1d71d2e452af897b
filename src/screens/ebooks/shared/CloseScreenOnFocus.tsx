import { useCallback } from 'react';
import { useAppNavigation, useFocusEffect } from '@/modules/navigation/navigationHooks';

/** Closes the screen that it stands on. It waits for the focus, since going back closes whatever lies on top. */
export function CloseScreenOnFocus() {
  const { goBack } = useAppNavigation();
  useFocusEffect(useCallback(() => goBack(), [goBack]));
  return null;
}
