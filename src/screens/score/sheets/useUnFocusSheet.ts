import { type RefObject, useRef } from 'react';
import { useOnFocus } from '@/modules/navigation/navigationHooks';
import type { NativeBottomSheetRef } from '@/ui';

/** Closes a sheet when another screen opens, and reopens it when the user returns. `setPresent` renders the sheet. */
export function useUnFocusSheet(
  sheetRef: RefObject<NativeBottomSheetRef | null>,
  setPresent: (isPresent: boolean) => void,
) {
  const shouldReopen = useRef(false);
  useOnFocus(() => {
    if (shouldReopen.current) {
      shouldReopen.current = false;
      setPresent(true);
      sheetRef.current?.present();
    }
    return () => {
      shouldReopen.current = !!sheetRef.current;
      sheetRef.current?.dismiss();
    };
  }, [sheetRef, setPresent]);
}

/** Closes a sheet when another screen opens, and doesn't reopen it. */
export function useCloseOnBlur(sheetRef: RefObject<NativeBottomSheetRef | null>) {
  useOnFocus(() => () => sheetRef.current?.dismiss(), [sheetRef]);
}
