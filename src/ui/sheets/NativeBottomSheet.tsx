import { type ReactNode, type Ref } from 'react';
import { colors } from '../tokens/colors';
import { BottomSheetHeader } from './BottomSheetHeader';
import { FittedSheet } from './FittedSheet';
import { useMaxSheetHeight } from './useMaxSheetHeight';
import { type NativeBottomSheetRef, useSheetImperativeHandle } from './useSheetImperativeHandle';

/** Id of the scroll view inside a sheet. If there are several, add a suffix for each. */
export const FITTED_SHEET_SCROLL_VIEW = 'fittedSheetScrollView';

interface Props<Data> {
  ref?: Ref<NativeBottomSheetRef<Data>>;
  title?: string;
  /** Accessible name of a sheet without a title. */
  label?: string;
  titleAlign?: 'left' | 'center';
  /** Whether to hide the handle and the title. */
  hideHandle?: boolean;
  /** Whether the user can close the sheet. */
  enablePanDownToClose?: boolean;
  radius?: number;
  maxHeight?: number;
  minHeight?: number;
  applyMaxHeightToMinHeight?: boolean;
  backgroundColor?: string;
  isDark?: boolean;
  willPresent?: () => void;
  /** Called with false when the sheet has closed, so that you can pass a setter such as `setIsVisible`. */
  onDismiss?: (isVisible: false) => void;
  /** The content, or a function that renders the data passed to `present`. */
  children?: ReactNode | ((data: Data | undefined) => ReactNode);
}

/** The app's standard bottom sheet. Its `ref` opens and closes it. */
export function NativeBottomSheet<Data = unknown>(props: Props<Data>) {
  const {
    ref,
    title,
    titleAlign,
    hideHandle = false,
    enablePanDownToClose = true,
    radius = 16,
    backgroundColor = colors.white,
  } = props;
  const { minHeight, applyMaxHeightToMinHeight, isDark, willPresent, onDismiss, children } = props;
  const defaultMaxHeight = useMaxSheetHeight();
  const sheetRef = useSheetImperativeHandle(ref, willPresent);

  return (
    <FittedSheet
      ref={sheetRef}
      onSheetDismiss={() => onDismiss?.(false)}
      params={{
        dismissible: enablePanDownToClose,
        topLeftRightCornerRadius: radius,
        maxHeight: props.maxHeight ?? defaultMaxHeight,
        maxLandscapeWidth: 560,
        minHeight,
        applyMaxHeightToMinHeight,
        backgroundColor,
        isDark,
      }}
    >
      {(data) => (
        <>
          {!hideHandle && <BottomSheetHeader title={title} label={props.label} align={titleAlign} />}
          {typeof children === 'function' ? children(data) : children}
        </>
      )}
    </FittedSheet>
  );
}
