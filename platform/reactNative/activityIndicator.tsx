import type { ActivityIndicatorProps } from 'react-native';
import { ActivityIndicator as WebActivityIndicator } from 'react-native-web';
import { getDeviceText } from '../texts';

/** A phone's screen reader has a word of its own for a spinner; a browser's has none. */
export const ActivityIndicator = (props: ActivityIndicatorProps) => (
  <WebActivityIndicator aria-label={props.accessibilityLabel ?? getDeviceText('device.loading')} {...props} />
);
