import { type ReactNode, useEffect, useEffectEvent } from 'react';
import { StyleSheet, View } from 'react-native';
import { FullWindowOverlay } from '@platform';
import { platform } from '@/core';
import { layout } from '../layout/layout';
import { useAppSafeArea } from '../layout/safeArea';

interface Props {
  position?: 'top' | 'bottom';
  /** Is called when the next toast comes, of whichever kind: there is one at a time. */
  onReplaced: () => void;
  children: ReactNode;
}

let replaceShown: (() => void) | undefined;

const edgeOffset = platform.isTablet ? layout.marginXl : layout.marginSm;

/** Where toasts stand: near an edge of the window, above sheets and dialogs that are open. */
export function ToastLayer({ position = 'bottom', onReplaced, children }: Props) {
  const insets = useAppSafeArea();
  const giveWay = useEffectEvent(onReplaced);
  useEffect(() => {
    const replace = () => giveWay();
    replaceShown?.();
    replaceShown = replace;
    return () => {
      if (replaceShown === replace) replaceShown = undefined;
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
