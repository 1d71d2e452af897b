/*
 * Shows a bottom sheet in a modal and closes it in two phases. Back, the backdrop, a drag or the
 * handle's `dismiss` set `isClosing`, which starts the animation and a timer of the same length.
 * When the timer ends, `onSheetDismiss` is called. The sheet doesn't remove itself, so the parent
 * has to unmount it then. During a drag, the elements are styled directly instead of through
 * React.
 */
import './sheetView.css';
import { useEffect, useEffectEvent, useImperativeHandle, useRef, useState, type ReactNode, type Ref } from 'react';
import { Modal } from 'react-native';
import { recordDeviceCall } from '../deviceHooks';
import { isSecondPress } from '../reactNative/secondPress';
import { enableSheetDrag } from './sheetDrag';

export interface SheetViewParams {
  /**
   * True by default. If false, the user can't close the sheet, but `dismiss` still works.
   */
  dismissible?: boolean;
  topLeftRightCornerRadius?: number;
  maxHeight?: number;
  minHeight?: number;
  /**
   * Makes `maxHeight` the minimum height too. `minHeight` is then ignored.
   */
  applyMaxHeightToMinHeight?: boolean;
  maxLandscapeWidth?: number;
  maxPortraitWidth?: number;
  maxWidth?: number;
  backgroundColor?: string;
  isDark?: boolean;
}

export interface SheetViewHandle {
  /** Closes the sheet with an animation, then calls `onSheetDismiss`. */
  dismiss(): void;
}

interface SheetViewProps {
  fittedSheetParams?: SheetViewParams;
  /**
   * Takes precedence over the same sizes in `fittedSheetParams`.
   */
  style?: { width?: number; maxHeight?: number; minHeight?: number; position?: 'absolute' };
  /** Native id of the inner scroll view. It has no effect here, because dragging works with any scroll view. */
  passScrollViewTag?: string;
  /** Called once after the closing animation, no matter how the sheet was closed. */
  onSheetDismiss?: () => void;
  children?: ReactNode;
  ref?: Ref<SheetViewHandle>;
}

/** Duration of the closing animation in ms, as in sheetView.css. */
const closingDuration = 240;

/** A bottom sheet that is as high as its content. It opens when it's mounted. */
export function SheetView({ fittedSheetParams: params = {}, style, onSheetDismiss, children, ref }: SheetViewProps) {
  const layerRef = useRef<HTMLDivElement>(null);
  const backdropRef = useRef<HTMLDivElement>(null);
  const sheetRef = useRef<HTMLDivElement>(null);
  // Never goes back to false, so closing can't be undone and repeated requests change nothing.
  const [isClosing, setIsClosing] = useState(false);
  const close = () => setIsClosing(true);
  // Calls the latest `onSheetDismiss` without being a dependency of the effect. A render with a
  // new callback therefore doesn't restart the timer.
  const handleClosed = useEffectEvent(() => onSheetDismiss?.());
  useEffect(() => {
    if (!isClosing) return undefined;
    const timer = setTimeout(handleClosed, closingDuration);
    // If the sheet is unmounted during the animation, `onSheetDismiss` isn't called.
    return () => clearTimeout(timer);
  }, [isClosing]);

  useImperativeHandle(ref, () => ({
    dismiss() {
      // Only closing by code is recorded. The user's ways of closing call `close` directly.
      recordDeviceCall('SheetView.dismiss', []);
      close();
    },
  }));

  const { dismissible = true } = params;
  // Without a handler, neither the back action nor a click on the backdrop does anything.
  const handleCloseRequest = dismissible ? close : undefined;

  useEffect(() => {
    const [sheetElement, backdropElement, layerElement] = [sheetRef.current, backdropRef.current, layerRef.current];
    if (!dismissible || !sheetElement || !backdropElement || !layerElement) return undefined;
    // Returns the cleanup function, so the listeners are removed on unmount or when `dismissible`
    // changes.
    return enableSheetDrag(sheetElement, {
      onMove(distance) {
        layerElement.classList.add('device-dragged');
        // The backdrop fades with the distance: a sheet of 800px that is dragged by 200px leaves
        // it at 0.75.
        backdropElement.style.opacity = String(1 - distance / sheetElement.offsetHeight);
        sheetElement.style.transform = `translateY(${distance}px)`;
      },
      onRelease(shouldClose) {
        layerElement.classList.remove('device-dragged');
        // Removes the inline styles, so that the stylesheet determines the position again, whether
        // the sheet closes or returns.
        sheetElement.style.transform = backdropElement.style.opacity = '';
        if (shouldClose) setIsClosing(true);
      },
    });
  }, [dismissible]);

  return (
    <Modal
      transparent
      animationType="none"
      aria-labelledby="BottomSheetHeader-title"
      onRequestClose={handleCloseRequest}
    >
      {/* Keeps clicks from bubbling to the component that renders the sheet. */}
      <div
        ref={layerRef}
        className={isClosing ? 'device-sheet-layer device-closing' : 'device-sheet-layer'}
        data-testid="device-sheet"
        onClick={(event) => event.stopPropagation()}
      >
        <div
          ref={backdropRef}
          className="device-backdrop"
          onClick={(event) => isSecondPress(event) || handleCloseRequest?.()}
        />
        <div
          ref={sheetRef}
          className="device-sheet-view"
          style={{
            maxWidth: params.maxWidth,
            maxHeight: params.maxHeight,
            minHeight: params.applyMaxHeightToMinHeight ? params.maxHeight : params.minHeight,
            borderTopLeftRadius: params.topLeftRightCornerRadius,
            borderTopRightRadius: params.topLeftRightCornerRadius,
            backgroundColor: params.backgroundColor,
            colorScheme: params.isDark ? 'dark' : 'only light',
            ...style,
          }}
        >
          {children}
        </div>
      </div>
    </Modal>
  );
}
