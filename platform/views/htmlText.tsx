/*
 * Turns an HTML string into nested Text elements. The string is parsed into a separate document,
 * whose nodes are then walked recursively, and each known tag becomes a Text with its style.
 * Attributes are dropped, except for the address of a web link, which is opened on press.
 */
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
const toTextStyle = (style: React.CSSProperties) => style as TextStyle;

/**
 * Text within Text is inline by default, so paragraphs would run together without this.
 */
const block = toTextStyle({ display: 'block' });
const bold: TextStyle = { fontWeight: 'bold' };
const italic: TextStyle = { fontStyle: 'italic' };
const listStyle = { display: 'block', marginBlock: 8, paddingInlineStart: 24 } as const;

const styleByTag: Record<string, TextStyle> = {
  p: block,
  b: bold,
  strong: bold,
  i: italic,
  em: italic,
  ul: toTextStyle({ ...listStyle, listStyleType: 'disc' }),
  ol: toTextStyle({ ...listStyle, listStyleType: 'decimal' }),
  li: toTextStyle({ display: 'list-item', listStyleType: 'inherit' }),
};

/** Elements whose content isn't shown. */
const hiddenTags = new Set(['script', 'style', 'template', 'title']);

/**
 * The caller's style comes second and wins over the built-in one. `strong` shares the caller's
 * style for `b`.
 */
const getStyle = (tag: string, tagStyles: TagStyles) => [
  styleByTag[tag],
  tagStyles[tag === 'strong' ? 'b' : (tag as keyof TagStyles)],
];

function renderNode(node: Node, tagStyles: TagStyles): ReactNode {
  if (node.nodeType === Node.TEXT_NODE) return node.textContent;
  // Drops comments, for example.
  if (!(node instanceof Element)) return null;
  const tag = node.localName;
  if (tag === 'br') return <br />;
  if (hiddenTags.has(tag)) return null;

  // toArray gives the children keys and flattens the arrays that unknown tags return.
  const content = Children.toArray([...node.childNodes].map((child) => renderNode(child, tagStyles)));
  const url = tag === 'a' ? node.getAttribute('href') : null;
  // Relative addresses and schemes such as "javascript:" fail this test, so only the link's
  // content is shown.
  if (url && /^https?:/i.test(url)) {
    return (
      <Text role="link" style={{ color: 'var(--accent)' }} onPress={() => void Linking.openURL(url)}>
        {content}
      </Text>
    );
  }
  return tag in styleByTag ? <Text style={getStyle(tag, tagStyles)}>{content}</Text> : content;
}

/** Shows HTML with simple formatting. Only creates known elements, so that HTML from the server can't inject others. */
export function HtmlText({ html, width, style, tagStyles = {} }: HtmlTextProps) {
  // Scripts don't run in a document made by DOMParser. `body` has no style of its own, so just its
  // content is returned.
  const { body } = new DOMParser().parseFromString(html, 'text/html');
  return (
    <View style={{ width }}>
      <Text style={[style, toTextStyle({ whiteSpace: 'normal' })]}>{renderNode(body, tagStyles)}</Text>
    </View>
  );
}
