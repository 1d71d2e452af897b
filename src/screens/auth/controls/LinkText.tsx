/*
 * Renders underlined inline text that passes its url to openLink when pressed; a rejection is
 * dropped, so a link that fails to open shows no message.
 */
import type { ReactNode } from 'react';
import { Text } from 'react-native';
import { openLink } from '@/core';
import { colors } from '@/ui';

interface Props {
  url: string;
  isRebrandingStyle?: boolean;
  children?: ReactNode;
}

/** Link within a text, which opens outside the app. */
export const LinkText = ({ url, isRebrandingStyle, children }: Props) => (
  <Text
    role="link"
    onPress={() => void openLink(url).catch(() => {})}
    style={{ color: isRebrandingStyle ? colors.brandColor : colors.blue600, textDecorationLine: 'underline' }}
  >
    {children}
  </Text>
);
