import { type RefObject, useRef } from 'react';
import { useOnFocus } from '@/modules/navigation/navigationHooks';
import type { NativeBottomSheetRef } from '@/ui';

/** Closes a sheet when another screen opens. If `shouldReopen` is true, opens it again when the user returns. */
export function useUnFocusSheet(
  sheetRef: RefObject<NativeBottomSheetRef | null>,
  setPresent: (isPresent: boolean) => void,
  shouldReopen: boolean,
) {
  const wasOpen = useRef(false);
  useOnFocus(() => {
    if (shouldReopen && wasOpen.current) {
      setPresent(true);
      sheetRef.current?.present();
    }
    return () => {
      wasOpen.current = !!sheetRef.current;
      sheetRef.current?.dismiss();
    };
  }, [sheetRef, setPresent, shouldReopen]);
}
