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
import { SheetDragArea } from '@platform';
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
  /** Accessible name of the sheet. */
  label?: string;
  /** Called when the sheet has closed and should be unmounted. */
  onClose?: () => void;
  /** Height of the content without the handle, or 0 for the maximum. */
  containerHeight?: number;
  /** Heights at which the sheet stops. They override `containerHeight`. */
  snapPoints?: BottomSheetProps['snapPoints'];
  /** Whether the sheet is as high as its content, which must then be in a `BottomSheetScrollView`. */
  enableDynamicSizing?: boolean;
  initialIndex?: number;
  /** Whether a loader covers the content. */
  isLoading?: boolean;
  /** Duration of the sheet's animations in ms. The default is 250. */
  animationDuration?: number;
  enablePanDownToClose?: boolean;
  enableContentPanningGesture?: boolean;
  customRenderHeader?: BottomSheetProps['handleComponent'];
  customStyleModal?: StyleProp<ViewStyle>;
  pressBehaviorBackground?: 'close' | 'none';
  opacityBackground?: number;
  /** Whether the sheet is above the whole screen. Otherwise it fills its parent, and later siblings can cover it. */
  showOnTop?: boolean;
  children?: ReactNode;
}

/** Time in ms between the end of the closing animation and `onClose`. */
const closeDelay = 250;

/** A bottom sheet that opens when mounted. The user can close it by dragging, a tap outside or the back button. */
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
  const sheetRef = useRef<BottomSheetComponentRef>(null);
  useImperativeHandle(ref, () => sheetRef.current!);
  const { sideMargin, snapHeight } = useSheetSize(containerHeight);
  const defaultSnapPoints = useMemo(
    () => (enableDynamicSizing ? undefined : [snapHeight]),
    [enableDynamicSizing, snapHeight],
  );
  const animationConfigs = useBottomSheetTimingConfigs({ duration: animationDuration });

  const [isClosed, setIsClosed] = useState(false);
  useTimeout(() => onClose?.(), closeDelay, isClosed);

  const hasOpened = useRef(false);
  // The library ignores `close` until it has measured the sheet.
  const close = () => (hasOpened.current ? sheetRef.current?.close() : onClose?.());

  const closesOnBackdropPress = pressBehaviorBackground === 'close';
  const canUserClose = enablePanDownToClose || closesOnBackdropPress;
  const renderBackdrop = useCallback(
    ({ animatedIndex }: BottomSheetBackdropProps) => (
      <BottomSheetBackdrop
        animatedIndex={animatedIndex}
        opacity={opacityBackground}
        closesOnPress={closesOnBackdropPress}
      />
    ),
    [opacityBackground, closesOnBackdropPress],
  );

  const Layer = showOnTop ? TopLayer : InlineLayer;
  return (
    <Layer aria-label={label} onRequestClose={canUserClose ? close : undefined}>
      <GestureHandlerRootView>
        <BottomSheet
          ref={sheetRef}
          index={initialIndex}
          snapPoints={snapPoints ?? defaultSnapPoints}
          enableDynamicSizing={enableDynamicSizing}
          enablePanDownToClose={enablePanDownToClose}
          enableContentPanningGesture={enableContentPanningGesture}
          keyboardBlurBehavior="restore"
          animationConfigs={animationConfigs}
          // Not called if the sheet closes before it has fully opened, so `onClose` handles closing.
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
          <SheetDragArea>{children}</SheetDragArea>
          {isLoading && <Loader color={colors.blue600} style={styles.white} />}
        </BottomSheet>
      </GestureHandlerRootView>
    </Layer>
  );
}

/** Replaces the library's background, which screen readers announce as a slider. */
const SheetBackground = ({ style, pointerEvents }: BottomSheetBackgroundProps) => (
  <View style={[style, { pointerEvents }]} />
);

function useSheetSize(containerHeight: number) {
  const { width, height } = useWindowDimensions();
  const { top } = useAppSafeArea();
  const maxHeight = height - top - 16;
  return {
    sideMargin: platform.isTablet ? Math.max(0, (width - layout.maxWidthTabletContainer) / 2) : 0,
    snapHeight: containerHeight > 0 ? Math.min(maxHeight, containerHeight + handleHeight) : maxHeight,
  };
}

const styles = StyleSheet.create({
  white: { backgroundColor: colors.white },
  // The background starts lower, because the handle already includes the rounded top of the sheet.
  belowHandle: { marginTop: handleHeight - 8 },
});
