import { type Ref, useImperativeHandle, useRef } from 'react';
import type { FittedSheetHandle } from './FittedSheet';

export interface NativeBottomSheetRef<Data = unknown> {
  present: (data?: Data) => void;
  dismiss: () => void;
}

/** Adds `present` and `dismiss` to the `ref` of a sheet. Returns the ref for the `FittedSheet` inside. */
export function useSheetImperativeHandle<Data>(
  ref: Ref<NativeBottomSheetRef<Data>> | undefined,
  willPresent?: () => void,
) {
  const sheetRef = useRef<FittedSheetHandle<Data>>(null);
  const frameId = useRef(0);

  useImperativeHandle(ref, () => ({
    // Opens the sheet in the next frame. `dismiss` can still cancel it until then.
    present(data) {
      cancelAnimationFrame(frameId.current);
      frameId.current = requestAnimationFrame(() => {
        sheetRef.current?.show(data);
        willPresent?.();
      });
    },
    dismiss() {
      cancelAnimationFrame(frameId.current);
      sheetRef.current?.hide();
    },
  }));
  return sheetRef;
}
