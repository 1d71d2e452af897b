import { Children, type ReactNode } from 'react';
import { Text, View, type StyleProp, type TextStyle } from 'react-native';
import { Linking } from '../reactNative/linking';

interface HtmlTextProps {
  html: string;
  width?: number;
  /** Style of the whole text. */
  style?: StyleProp<TextStyle>;
  tagStyles?: { p?: StyleProp<TextStyle>; b?: StyleProp<TextStyle> };
}

type TagStyles = NonNullable<HtmlTextProps['tagStyles']>;

/** Allows CSS that the types of React Native don't include. */
const web = (style: React.CSSProperties) => style as TextStyle;

const block = web({ display: 'block' });
const bold: TextStyle = { fontWeight: 'bold' };
const italic: TextStyle = { fontStyle: 'italic' };
const list = { display: 'block', marginBlock: 8, paddingInlineStart: 24 } as const;

const looks: Record<string, TextStyle> = {
  p: block,
  b: bold,
  strong: bold,
  i: italic,
  em: italic,
  ul: web({ ...list, listStyleType: 'disc' }),
  ol: web({ ...list, listStyleType: 'decimal' }),
  li: web({ display: 'list-item', listStyleType: 'inherit' }),
};

/** Elements whose content isn't shown. */
const unread = new Set(['script', 'style', 'template', 'title']);

const styleOf = (tag: string, tagStyles: TagStyles) => [
  looks[tag],
  tagStyles[tag === 'strong' ? 'b' : (tag as keyof TagStyles)],
];

function draw(node: Node, tagStyles: TagStyles): ReactNode {
  if (node.nodeType === Node.TEXT_NODE) return node.textContent;
  if (!(node instanceof Element)) return null;
  const tag = node.localName;
  if (tag === 'br') return <br />;
  if (unread.has(tag)) return null;

  const content = Children.toArray([...node.childNodes].map((child) => draw(child, tagStyles)));
  const address = tag === 'a' ? node.getAttribute('href') : null;
  if (address && /^https?:/i.test(address)) {
    return (
      <Text role="link" style={{ color: 'var(--accent)' }} onPress={() => void Linking.openURL(address)}>
        {content}
      </Text>
    );
  }
  return tag in looks ? <Text style={styleOf(tag, tagStyles)}>{content}</Text> : content;
}

/** Shows HTML with simple formatting. Only creates known elements, so that HTML from the server can't inject others. */
export function HtmlText({ html, width, style, tagStyles = {} }: HtmlTextProps) {
  const { body } = new DOMParser().parseFromString(html, 'text/html');
  return (
    <View style={{ width }}>
      <Text style={[style, web({ whiteSpace: 'normal' })]}>{draw(body, tagStyles)}</Text>
    </View>
  );
}
