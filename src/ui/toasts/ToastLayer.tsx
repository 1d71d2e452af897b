import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { FullWindowOverlay } from '@platform';
import { platform } from '@/core';
import { layout } from '../layout/layout';
import { useAppSafeArea } from '../layout/safeArea';

interface Props {
  position?: 'top' | 'bottom';
  children: ReactNode;
}

const edgeOffset = platform.isTablet ? layout.marginXl : layout.marginSm;

/** Where toasts stand: near an edge of the window, above sheets and dialogs that are open. */
export function ToastLayer({ position = 'bottom', children }: Props) {
  const insets = useAppSafeArea();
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
