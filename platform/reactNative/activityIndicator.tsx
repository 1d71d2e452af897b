import type { ActivityIndicatorProps } from 'react-native';
import { ActivityIndicator as WebActivityIndicator } from 'react-native-web';
import { getDeviceText } from '../texts';

/** A spinner with a default label for screen readers. Phones have such a label, but browsers don't. */
export const ActivityIndicator = (props: ActivityIndicatorProps) => (
  <WebActivityIndicator aria-label={props.accessibilityLabel ?? getDeviceText('device.loading')} {...props} />
);
