import { Linking } from 'react-native';

/** Opens an address outside of the app, if the phone has something that takes it. */
export async function openLink(url: string) {
  if (await Linking.canOpenURL(url)) await Linking.openURL(url);
}
