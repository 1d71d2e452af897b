import {
  useCallback,
  useImperativeHandle,
  useMemo,
  useRef,
  useState,
  type ComponentRef,
  type ReactNode,
  type Ref,
} from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import BottomSheet, {
  useBottomSheetTimingConfigs,
  type BottomSheetBackdropProps,
  type BottomSheetBackgroundProps,
  type BottomSheetProps,
} from '@gorhom/bottom-sheet';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { SheetDragHandle } from '@platform';
import { platform, useTimeout, useWindowDimensions } from '@/core';
import { Loader } from '../feedback/Loader';
import { layout } from '../layout/layout';
import { useAppSafeArea } from '../layout/safeArea';
import { colors } from '../tokens/colors';
import { BottomSheetBackdrop } from './BottomSheetBackdrop';
import { BottomSheetHandle, handleHeight } from './BottomSheetHandle';
import { InlineLayer, TopLayer } from './sheetLayers';

export type BottomSheetComponentRef = ComponentRef<typeof BottomSheet>;

interface Props {
  ref?: Ref<BottomSheetComponentRef>;
  /** What a screen reader calls the sheet. */
  label?: string;
  /** Called 250 ms after the sheet has closed: the time to unmount it. */
  onClose?: () => void;
  /** Of the content, without the handle. 0 = as high as the window allows. */
  containerHeight?: number;
  /** In place of the height that `containerHeight` gives. */
  snapPoints?: BottomSheetProps['snapPoints'];
  /** As high as the content, which then stands in a `BottomSheetScrollView`. */
  enableDynamicSizing?: boolean;
  initialIndex?: number;
  /** A loader covers the content. */
  isLoading?: boolean;
  /** Of the sheet's movements, in milliseconds; 250 without it. */
  animationDuration?: number;
  enablePanDownToClose?: boolean;
  enableContentPanningGesture?: boolean;
  customRenderHeader?: BottomSheetProps['handleComponent'];
  customStyleModal?: StyleProp<ViewStyle>;
  pressBehaviorBackground?: 'close' | 'none';
  opacityBackground?: number;
  /** Above all of the screen. Else it fills its parent, and what is drawn after it covers it. */
  showOnTop?: boolean;
  children?: ReactNode;
}

const closeDelay = 250;

/** A sheet that is open while it is mounted, and closes by drag, backdrop and back key. */
export function BottomSheetComponent({
  ref,
  label,
  onClose,
  containerHeight = 600,
  snapPoints,
  enableDynamicSizing = false,
  initialIndex = 0,
  isLoading = false,
  animationDuration,
  enablePanDownToClose = true,
  enableContentPanningGesture = true,
  customRenderHeader = BottomSheetHandle,
  customStyleModal = styles.white,
  pressBehaviorBackground = 'close',
  opacityBackground = 0.7,
  showOnTop = true,
  children,
}: Props) {
  const sheet = useRef<BottomSheetComponentRef>(null);
  useImperativeHandle(ref, () => sheet.current!);
  const { sideMargin, snapHeight } = useSheetSize(containerHeight);
  const computedSnapPoints = useMemo(
    () => (enableDynamicSizing ? undefined : [snapHeight]),
    [enableDynamicSizing, snapHeight],
  );
  const movement = useBottomSheetTimingConfigs({ duration: animationDuration });

  const [isClosed, setIsClosed] = useState(false);
  useTimeout(() => onClose?.(), closeDelay, isClosed);

  const hasOpened = useRef(false);
  // Until the library has measured the sheet it takes no orders.
  const close = () => (hasOpened.current ? sheet.current?.close() : onClose?.());

  const isBackdropClosing = pressBehaviorBackground === 'close';
  const canUserClose = enablePanDownToClose || isBackdropClosing;
  const renderBackdrop = useCallback(
    ({ animatedIndex }: BottomSheetBackdropProps) => (
      <BottomSheetBackdrop openness={animatedIndex} opacity={opacityBackground} isClosing={isBackdropClosing} />
    ),
    [opacityBackground, isBackdropClosing],
  );

  const Layer = showOnTop ? TopLayer : InlineLayer;
  return (
    <Layer aria-label={label} onRequestClose={canUserClose ? close : undefined}>
      <GestureHandlerRootView>
        <BottomSheet
          ref={sheet}
          index={initialIndex}
          snapPoints={snapPoints ?? computedSnapPoints}
          enableDynamicSizing={enableDynamicSizing}
          enablePanDownToClose={enablePanDownToClose}
          enableContentPanningGesture={enableContentPanningGesture}
          keyboardBlurBehavior="restore"
          animationConfigs={movement}
          // A sheet that closes before it stood open has changed nothing, but it has closed.
          onChange={() => {
            hasOpened.current = true;
            setIsClosed(false);
          }}
          onClose={() => setIsClosed(true)}
          handleComponent={customRenderHeader}
          backdropComponent={renderBackdrop}
          backgroundComponent={SheetBackground}
          backgroundStyle={[customRenderHeader === BottomSheetHandle && styles.belowHandle, customStyleModal]}
          style={{ marginHorizontal: sideMargin }}
          accessible={null}
          accessibilityLabel={null}
          accessibilityRole={null}
        >
          <SheetDragHandle>{children}</SheetDragHandle>
          {isLoading && <Loader color={colors.blue600} style={styles.white} />}
        </BottomSheet>
      </GestureHandlerRootView>
    </Layer>
  );
}

/** The library's own says "slider" to a screen reader. */
const SheetBackground = ({ style, pointerEvents }: BottomSheetBackgroundProps) => (
  <View style={[style, { pointerEvents }]} />
);

function useSheetSize(containerHeight: number) {
  const { width, height } = useWindowDimensions();
  const { top } = useAppSafeArea();
  return {
    sideMargin: platform.isTablet ? Math.max(0, (width - layout.maxWidthTabletContainer) / 2) : 0,
    snapHeight: getSnapHeight(height - top, containerHeight),
  };
}

export function getSnapHeight(roomHeight: number, containerHeight: number) {
  const available = roomHeight - 16;
  return containerHeight > 0 ? Math.min(available, containerHeight + handleHeight) : available;
}

const styles = StyleSheet.create({
  white: { backgroundColor: colors.white },
  // The handle draws the sheet's rounded top itself.
  belowHandle: { marginTop: handleHeight - 8 },
});
