import './sheetView.css';
import { useCallback, useEffect, useImperativeHandle, useRef, type ReactNode, type Ref } from 'react';
import { Modal } from 'react-native';
import { recordCall } from '../deviceHooks';
import { isSecondPress } from '../reactNative/secondPress';
import { enableSheetDrag } from './sheetDrag';

export interface SheetViewParams {
  /** The user may close the sheet. */
  dismissible?: boolean;
  topLeftRightCornerRadius?: number;
  maxHeight?: number;
  minHeight?: number;
  applyMaxHeightToMinHeight?: boolean;
  maxLandscapeWidth?: number;
  maxPortraitWidth?: number;
  maxWidth?: number;
  backgroundColor?: string;
  isDark?: boolean;
}

export interface SheetViewHandle {
  /** Closes the sheet with its movement; `onSheetDismiss` follows. */
  dismiss(): void;
}

interface SheetViewProps {
  fittedSheetParams?: SheetViewParams;
  style?: { width?: number; maxHeight?: number; minHeight?: number; position?: 'absolute' };
  /** Native id of the scroll view inside. Any that lies under the finger is minded, so it changes nothing here. */
  passScrollViewTag?: string;
  /** Called exactly once, after the sheet has left the screen, whoever closed it. */
  onSheetDismiss?: () => void;
  children?: ReactNode;
  ref?: Ref<SheetViewHandle>;
}

/** As long as the movements in sheetView.css. */
const closingTime = 240;

/** A sheet at the bottom edge, as high as its content. Mounted means shown. */
export function SheetView({ fittedSheetParams: params = {}, style, onSheetDismiss, children, ref }: SheetViewProps) {
  const layer = useRef<HTMLDivElement>(null);
  const backdrop = useRef<HTMLDivElement>(null);
  const sheet = useRef<HTMLDivElement>(null);
  const closing = useRef<ReturnType<typeof setTimeout>>(undefined);
  const dismissed = useRef(onSheetDismiss);
  useEffect(() => void (dismissed.current = onSheetDismiss));
  useEffect(() => () => clearTimeout(closing.current), []);

  const close = useCallback(() => {
    if (closing.current) return;
    layer.current?.classList.add('device-closing');
    closing.current = setTimeout(() => dismissed.current?.(), closingTime);
  }, []);

  useImperativeHandle(ref, () => ({
    dismiss() {
      recordCall('SheetView.dismiss', []);
      close();
    },
  }));

  const { dismissible = true } = params;
  const closeByUser = dismissible ? close : undefined;

  useEffect(() => {
    const [box, dimming, around] = [sheet.current, backdrop.current, layer.current];
    if (!dismissible || !box || !dimming || !around) return undefined;
    return enableSheetDrag(box, {
      onMove(distance) {
        around.classList.add('device-dragged');
        dimming.style.opacity = String(1 - distance / box.offsetHeight);
        box.style.transform = `translateY(${distance}px)`;
      },
      onRelease(isClosing) {
        around.classList.remove('device-dragged');
        box.style.transform = dimming.style.opacity = '';
        if (isClosing) close();
      },
    });
  }, [dismissible, close]);

  return (
    <Modal transparent animationType="none" aria-labelledby="BottomSheetHeader-title" onRequestClose={closeByUser}>
      {/* React would pass a press on to whatever the sheet was drawn in. */}
      <div
        ref={layer}
        className="device-sheet-layer"
        data-testid="device-sheet"
        onClick={(event) => event.stopPropagation()}
      >
        <div ref={backdrop} className="device-backdrop" onClick={(event) => isSecondPress(event) || closeByUser?.()} />
        <div
          ref={sheet}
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
