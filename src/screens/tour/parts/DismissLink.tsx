/*
 * Renders a centered text link whose color comes from the caller, so that it suits different
 * backgrounds.
 */
import { type StyleProp, StyleSheet, type TextStyle } from 'react-native';
import { AppText, CommonTouchable } from '@/ui';
import { scaleSize } from './tourStyles';

/** "Not now" link below a screen's main button. */
export const DismissLink = ({ onPress, style }: { onPress: () => void; style: StyleProp<TextStyle> }) => (
  <CommonTouchable onPress={onPress} style={styles.link}>
    <AppText font="f16w400vf" adaptiveSize localized="screen_notifications.dismiss" style={style} />
  </CommonTouchable>
);

/**
 * The padding is on the touchable, so it enlarges the area that reacts to taps.
 */
const styles = StyleSheet.create({ link: { alignSelf: 'center', marginTop: 4, padding: scaleSize(12) } });
