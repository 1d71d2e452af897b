import type { ActivityIndicatorProps } from 'react-native';
import { ActivityIndicator as WebActivityIndicator } from 'react-native-web';
import { getDeviceText } from '../texts';

/** A spinner with a default label. Screen readers have one on phones, but not in browsers. */
export const ActivityIndicator = (props: ActivityIndicatorProps) => (
  <WebActivityIndicator aria-label={props.accessibilityLabel ?? getDeviceText('device.loading')} {...props} />
);
