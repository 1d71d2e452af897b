import { Text } from 'react-native';
import { styleConstants } from '@/ui';

let scoreLink: RegExp | undefined;
let openScoreLink = (_link: string) => {};

/** Where the pages of scores are, "scores.example.com", and who opens one in the app. */
export function setScoreLinkHandler(webHost: string, open: (link: string) => void) {
  scoreLink = new RegExp(`https?://${webHost.replaceAll('.', '\\.')}/user/(?:\\d+/)+scores/\\d+`, 'i');
  openScoreLink = open;
}

const CommentLinkTextComponent = ({ link }: { link: string }) => (
  <Text role="link" style={{ color: styleConstants.COLOR_LINK }} onPress={() => openScoreLink(link)}>
    {link}
  </Text>
);

/** A comment's text; the first score that it links to opens on a tap. */
export function parseText(text: string) {
  const match = scoreLink?.exec(text);
  if (!match) return text;
  const [link] = match;
  return [
    text.slice(0, match.index),
    <CommentLinkTextComponent key="link" link={link} />,
    text.slice(match.index + link.length),
  ];
}
