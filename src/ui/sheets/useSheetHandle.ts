import { type Ref, useImperativeHandle, useRef } from 'react';
import type { FittedSheetHandle } from './FittedSheet';

export interface NativeBottomSheetRef<Data = unknown> {
  present: (data?: Data) => void;
  dismiss: () => void;
}

/** Gives a sheet's owner `present` and `dismiss`; answers the ref for the `FittedSheet` inside. */
export function useSheetHandle<Data>(ref: Ref<NativeBottomSheetRef<Data>> | undefined, willPresent?: () => void) {
  const sheet = useRef<FittedSheetHandle<Data>>(null);
  const frame = useRef(0);

  useImperativeHandle(ref, () => ({
    // A frame later a sheet that is mounted in the same step has its handle.
    present(data) {
      cancelAnimationFrame(frame.current);
      frame.current = requestAnimationFrame(() => {
        sheet.current?.show(data);
        willPresent?.();
      });
    },
    dismiss() {
      cancelAnimationFrame(frame.current);
      sheet.current?.hide();
    },
  }));
  return sheet;
}
