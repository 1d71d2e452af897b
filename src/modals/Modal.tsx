import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Backdrop, styleConstants } from '@/ui';

interface Props {
  /** Stands in the middle, above the backdrop. */
  children: ReactNode;
  /** A tap beside the children. */
  onPress?: () => void;
}

/** A dark layer over the whole app. What lies below can't be reached. */
export const Modal = ({ children, onPress }: Props) => (
  <View aria-modal style={styles.layer}>
    {onPress && <Backdrop onPress={onPress} />}
    {children}
  </View>
);

const styles = StyleSheet.create({
  layer: {
    position: 'absolute',
    inset: 0,
    zIndex: 3,
    elevation: 3,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: styleConstants.COLOR_MODAL,
  },
});
