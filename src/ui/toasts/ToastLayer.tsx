import { type ReactNode, useEffect, useEffectEvent } from 'react';
import { StyleSheet, View } from 'react-native';
import { FullWindowOverlay } from '@platform';
import { platform } from '@/core';
import { layout } from '../layout/layout';
import { useAppSafeArea } from '../layout/safeArea';

interface Props {
  position?: 'top' | 'bottom';
  /** Called when another toast appears. Legacy toasts count, too, because only one toast is shown at a time. */
  onReplaced: () => void;
  children: ReactNode;
}

let closeCurrentToast: (() => void) | undefined;

const edgeOffset = platform.isTablet ? layout.marginXl : layout.marginSm;

/** Places a toast near the top or bottom edge of the window, above open sheets and dialogs. */
export function ToastLayer({ position = 'bottom', onReplaced, children }: Props) {
  const insets = useAppSafeArea();
  const handleReplaced = useEffectEvent(onReplaced);
  useEffect(() => {
    closeCurrentToast?.();
    closeCurrentToast = handleReplaced;
    return () => {
      if (closeCurrentToast === handleReplaced) closeCurrentToast = undefined;
    };
  }, []);

  return (
    <FullWindowOverlay>
      <View style={[styles.layer, { [position]: insets[position] + edgeOffset }]}>{children}</View>
    </FullWindowOverlay>
  );
}

const styles = StyleSheet.create({
  layer: {
    pointerEvents: 'box-none',
    position: 'absolute',
    left: layout.marginSm,
    right: layout.marginSm,
    alignItems: 'center',
  },
});
