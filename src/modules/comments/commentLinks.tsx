import { Text } from 'react-native';
import { buildTimeConfig } from '@/core';
import { handleOpenDeepLinkURL } from '@/modules/score/deepLinkThunks';
import { store } from '@/store';
import { styleConstants } from '@/ui';

const { host } = new URL(buildTimeConfig.webHost);
const scoreLinkPattern = new RegExp(`https?://${host.replaceAll('.', '\\.')}/user/(?:\\d+/)+scores/\\d+`, 'i');

const CommentLinkTextComponent = ({ link }: { link: string }) => (
  <Text
    role="link"
    style={{ color: styleConstants.COLOR_LINK }}
    onPress={() => store.dispatch(handleOpenDeepLinkURL(link))}
  >
    {link}
  </Text>
);

/** Returns the text of a comment. Its first link to a score can be tapped and opens in the app. */
export function parseText(text: string) {
  const match = scoreLinkPattern.exec(text);
  if (!match) return text;
  const [link] = match;
  return [
    text.slice(0, match.index),
    <CommentLinkTextComponent key="link" link={link} />,
    text.slice(match.index + link.length),
  ];
}
