import { Children, type ComponentProps, type ReactNode } from 'react';
import { type StyleProp, StyleSheet, Text as WebText, type TextStyle } from 'react-native-web';

/** Joins the pieces of a text. Beside other elements each text gets one of its own. */
function wholeTexts(children: ReactNode) {
  const parts: ReactNode[] = [];
  for (const child of Children.toArray(children)) {
    const text = typeof child === 'object' ? undefined : String(child);
    const previous = parts.at(-1);
    if (text !== undefined && typeof previous === 'string') parts[parts.length - 1] = previous + text;
    else parts.push(text ?? child);
  }
  if (parts.length < 2) return parts[0];
  return parts.map((part, index) => (typeof part === 'string' ? <WebText key={index}>{part}</WebText> : part));
}

const breakable = { minWidth: 0 };

/** On a phone a text that may shrink also gets narrower than its longest word, say an address, which then breaks. */
function withBreaks(style: StyleProp<TextStyle>) {
  const { flex, flexShrink } = StyleSheet.flatten(style) ?? {};
  return flex || flexShrink ? [breakable, style] : style;
}

/**
 * A browser that translates the page puts elements of its own in the place of each text. React would go on writing into
 * the old text, which nobody sees any more, and fail when it takes it away. Only the text that is all that an element
 * has is written anew.
 */
export const Text = ({ children, style, ...rest }: ComponentProps<typeof WebText>) => (
  <WebText {...rest} style={withBreaks(style)}>
    {typeof children === 'string' ? children : wholeTexts(children)}
  </WebText>
);
