import { useAppNavigation, useOnFocus } from '@/modules/navigation/navigationHooks';

/** Closes its screen. Waits until the screen has the focus, because going back always closes the top screen. */
export function CloseScreenOnFocus() {
  const { goBack } = useAppNavigation();
  useOnFocus(() => goBack(), [goBack]);
  return null;
}
