import type { ReactNode, Ref } from 'react';
import { View } from 'react-native';
import { colors } from '../tokens/colors';
import { FittedSheet } from './FittedSheet';
import { type NativeBottomSheetRef, useSheetImperativeHandle } from './useSheetImperativeHandle';

interface Props<Data> {
  ref?: Ref<NativeBottomSheetRef<Data>>;
  backgroundColor?: string;
  enablePanDownToClose?: boolean;
  isDark?: boolean;
  maxHeight?: number;
  minHeight?: number;
  radius?: number;
  /** Called when the sheet has closed, with the value that its content passed to `hide`. */
  onDismiss?: (result?: unknown) => void;
  children: (data: Data | undefined) => ReactNode;
}

/** A sheet without a header, as wide as the window. Renders the data passed to `present`. No screen uses it today. */
export function NativeDataBottomSheet<Data>({
  ref,
  backgroundColor = colors.white,
  enablePanDownToClose = true,
  radius = 16,
  onDismiss,
  children,
  ...params
}: Props<Data>) {
  const sheetRef = useSheetImperativeHandle(ref);
  return (
    <FittedSheet
      ref={sheetRef}
      onSheetDismiss={onDismiss}
      params={{ ...params, backgroundColor, dismissible: enablePanDownToClose, topLeftRightCornerRadius: radius }}
    >
      {(data) => <View style={{ maxHeight: params.maxHeight }}>{children(data)}</View>}
    </FittedSheet>
  );
}
