import type { ReactNode } from 'react';
import { Linking, Text } from 'react-native';
import { colors } from '@/ui';

interface Props {
  url: string;
  isRebrandingStyle?: boolean;
  children?: ReactNode;
}

async function open(url: string) {
  if (await Linking.canOpenURL(url)) await Linking.openURL(url);
}

/** A link within a text. It opens outside of the app. */
export const LinkText = ({ url, isRebrandingStyle, children }: Props) => (
  <Text role="link" onPress={() => void open(url).catch(() => {})} style={{ color: isRebrandingStyle ? colors.brandColor : colors.blue600 }}>
    {children}
  </Text>
);
