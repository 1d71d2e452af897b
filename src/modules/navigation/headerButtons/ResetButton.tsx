/*
 * Shows the reset action as text. What a press resets is up to the parent that passes
 * `onResetPress`.
 */
import { StyleSheet } from 'react-native';
import { AppText, CommonTouchable, layoutHelpers } from '@/ui';

export const ResetButton = ({ onResetPress }: { onResetPress: () => void }) => (
  <CommonTouchable onPress={onResetPress} style={styles.button}>
    <AppText font="f16w400vf" adaptiveSize localized="filter.actions.reset" />
  </CommonTouchable>
);

/**
 * The padding is calculated once, when this module loads.
 */
const styles = StyleSheet.create({ button: { paddingEnd: layoutHelpers.getResponsiveSizeExtended(4) } });
