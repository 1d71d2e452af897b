import { Text } from 'react-native';
import { styleConstants } from '@/ui';

let scoreLinkPattern: RegExp | undefined;
let openScoreLink = (_link: string) => {};

/** Sets the host of score pages, such as "scores.example.com", and the function that opens links to them in the app. */
export function setScoreLinkHandler(webHost: string, openLink: (link: string) => void) {
  scoreLinkPattern = new RegExp(`https?://${webHost.replaceAll('.', '\\.')}/user/(?:\\d+/)+scores/\\d+`, 'i');
  openScoreLink = openLink;
}

const CommentLinkTextComponent = ({ link }: { link: string }) => (
  <Text role="link" style={{ color: styleConstants.COLOR_LINK }} onPress={() => openScoreLink(link)}>
    {link}
  </Text>
);

/** Returns the text of a comment. Its first link to a score can be tapped and opens in the app. */
export function parseText(text: string) {
  const match = scoreLinkPattern?.exec(text);
  if (!match) return text;
  const [link] = match;
  return [
    text.slice(0, match.index),
    <CommentLinkTextComponent key="link" link={link} />,
    text.slice(match.index + link.length),
  ];
}
