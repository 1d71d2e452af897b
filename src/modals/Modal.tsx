import type { ReactNode } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { translate } from '@/locale';
import { styleConstants } from '@/ui';

interface Props {
  /** Stands in the middle, above the backdrop. */
  children: ReactNode;
  /** A tap beside the children. */
  onPress?: () => void;
}

/** A dark layer over the whole app. What lies below can't be reached. */
export const Modal = ({ children, onPress }: Props) => (
  <View aria-modal style={styles.layer}>
    {onPress && (
      <Pressable
        role="button"
        aria-label={translate('actions.close')}
        onPress={onPress}
        style={StyleSheet.absoluteFill}
      />
    )}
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
