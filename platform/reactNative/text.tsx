import { Children, type ComponentProps, type ReactNode } from 'react';
import { type StyleProp, StyleSheet, Text as WebText, type TextStyle } from 'react-native-web';

/** Joins adjacent strings. If there are also elements, wraps each string in a `Text` of its own. */
function joinTexts(children: ReactNode) {
  const nodes: ReactNode[] = [];
  for (const child of Children.toArray(children)) {
    const text = typeof child === 'object' ? undefined : String(child);
    const lastNode = nodes.at(-1);
    if (text !== undefined && typeof lastNode === 'string') nodes[nodes.length - 1] = lastNode + text;
    else nodes.push(text ?? child);
  }
  if (nodes.length < 2) return nodes[0];
  return nodes.map((node, index) => (typeof node === 'string' ? <WebText key={index}>{node}</WebText> : node));
}

const breakable = { minWidth: 0 };

/** Lets a text that may shrink break within long words, such as URLs. Phones do this by default. */
function withBreaks(style: StyleProp<TextStyle>) {
  const { flex, flexShrink } = StyleSheet.flatten(style) ?? {};
  return flex || flexShrink ? [breakable, style] : style;
}

/**
 * A text that React can still update after the browser has translated the page. Translation replaces text nodes with
 * elements. React only copes with this if each text is the only child of its element. Otherwise, it updates the old,
 * detached nodes, and throws when it removes them.
 */
export const Text = ({ children, style, ...rest }: ComponentProps<typeof WebText>) => (
  <WebText {...rest} style={withBreaks(style)}>
    {typeof children === 'string' ? children : joinTexts(children)}
  </WebText>
);
