import { Linking } from 'react-native';

/** Opens a URL outside the app. Does nothing if the device can't open it. */
export async function openLink(url: string) {
  if (await Linking.canOpenURL(url)) await Linking.openURL(url);
}
