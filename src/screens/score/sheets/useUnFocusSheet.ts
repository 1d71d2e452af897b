import { type RefObject, useCallback, useRef } from 'react';
import { useFocusEffect } from '@/modules/navigation/navigationHooks';

interface Sheet {
  present: () => void;
  dismiss: () => void;
}

/** Takes a sheet down while another screen covers its own, and brings it back afterwards. It is drawn only while it's present. */
export function useUnFocusSheet(sheetRef: RefObject<Sheet | null>, setPresent: (isPresent: boolean) => void) {
  const isTakenDown = useRef(false);
  const watchFocus = useCallback(() => {
    if (isTakenDown.current) {
      isTakenDown.current = false;
      setPresent(true);
      sheetRef.current?.present();
    }
    return () => {
      isTakenDown.current = !!sheetRef.current;
      sheetRef.current?.dismiss();
    };
  }, [sheetRef, setPresent]);
  useFocusEffect(watchFocus);
}

/** Closes a sheet for good when another screen covers its own. */
export function useCloseOnBlur(sheetRef: RefObject<Sheet | null>) {
  useFocusEffect(useCallback(() => () => sheetRef.current?.dismiss(), [sheetRef]));
}
