import { createContext, useContext, useImperativeHandle, useRef, useState, type ReactNode, type Ref } from 'react';
import { StatusBar, View } from 'react-native';
import { SheetView, type SheetViewHandle, type SheetViewParams } from '@platform';
import { useWindowDimensions } from '@/core';

export interface FittedSheetHandle<Data = unknown> {
  show: (data?: Data) => void;
  /** Closes the sheet. `onSheetDismiss` gets the passed value. */
  hide: (result?: unknown) => void;
  /** Opens the sheet, or closes it without an animation and without calling `onSheetDismiss`. */
  toggle: () => void;
  data: () => Data | undefined;
  /** Sets the id of the scroll view inside the sheet. A drag scrolls this view before it moves the sheet. */
  passScrollViewTag: (nativeId: string) => void;
}

interface Props<Data> {
  ref?: Ref<FittedSheetHandle<Data>>;
  params?: SheetViewParams;
  /** Called once each time the sheet has closed. */
  onSheetDismiss?: (result?: unknown) => void;
  children?: ReactNode | ((data: Data | undefined) => ReactNode);
}

/** A bottom sheet that is as high as its content. While open, it adapts to the size of the window. */
export function FittedSheet<Data = unknown>({ ref, params = {}, onSheetDismiss, children }: Props<Data>) {
  const sizeLimits = getSheetSizeLimits(useWindowDimensions(), params);
  const viewRef = useRef<SheetViewHandle>(null);
  const pendingClose = useRef<{ result?: unknown; next?: { data?: Data } }>(undefined);
  const [openState, setOpenState] = useState<{ data?: Data }>();
  const [scrollViewTag, passScrollViewTag] = useState<string>();

  const handle: FittedSheetHandle<Data> = {
    show(data) {
      if (pendingClose.current) pendingClose.current.next = { data };
      else setOpenState({ data });
    },
    hide(result) {
      if (!viewRef.current) return;
      const wasClosing = !!pendingClose.current;
      pendingClose.current = { result: result ?? pendingClose.current?.result };
      if (!wasClosing) viewRef.current.dismiss();
    },
    toggle() {
      pendingClose.current = undefined;
      setOpenState(openState ? undefined : {});
    },
    data: () => openState?.data,
    passScrollViewTag,
  };
  useImperativeHandle(ref, () => handle);

  const handleDismiss = () => {
    const { result, next } = pendingClose.current ?? {};
    pendingClose.current = undefined;
    setOpenState(undefined);
    onSheetDismiss?.(result);
    if (next) requestAnimationFrame(() => setOpenState(next));
  };

  if (!openState) return null;
  return (
    <SheetView
      ref={viewRef}
      style={{ ...sizeLimits, position: 'absolute' }}
      fittedSheetParams={{ ...params, maxHeight: sizeLimits.maxHeight, maxWidth: sizeLimits.width }}
      passScrollViewTag={scrollViewTag}
      onSheetDismiss={handleDismiss}
    >
      <FittedSheetContext value={handle as FittedSheetHandle}>
        <View
          id="fitted-sheet-root-view"
          style={{ maxHeight: sizeLimits.maxHeight, minHeight: sizeLimits.minHeight, maxWidth: sizeLimits.width }}
        >
          {typeof children === 'function' ? children(openState.data) : children}
        </View>
      </FittedSheetContext>
    </SheetView>
  );
}

export function getSheetSizeLimits(window: { width: number; height: number }, params: SheetViewParams) {
  const isLandscape = window.width > window.height;
  const maxWidth = (isLandscape ? params.maxLandscapeWidth : params.maxPortraitWidth) ?? Infinity;
  const maxHeight = Math.min(params.maxHeight ?? Infinity, window.height - (StatusBar.currentHeight ?? 0));
  return {
    width: Math.min(maxWidth, window.width),
    maxHeight,
    minHeight: params.applyMaxHeightToMinHeight ? maxHeight : params.minHeight,
  };
}

const FittedSheetContext = createContext<FittedSheetHandle | undefined>(undefined);

/** Returns the handle of the `FittedSheet` that contains the component. */
export const useFittedSheetContext = () => useContext(FittedSheetContext);
