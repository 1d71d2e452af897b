/*
 * Turns the segments of `parseMarkup` into React children. Plain strings pass through, while a tag
 * selects a number, the link component or a styled `Text`. An unknown tag loses its brackets but
 * keeps its content.
 */
import type { ComponentType, ReactNode } from 'react';
import { Text, type TextStyle } from 'react-native';
import { getResponsiveSizeExtended } from '../layout/responsiveSize';
import { colors } from '../tokens/colors';
import { design } from '../tokens/fonts';
import { parseMarkup } from './markup';

export interface TextLinkProps {
  url?: string;
  children?: ReactNode;
}

interface Options<LinkProps> {
  text?: string;
  /** Called when a text in "[a]…[/a]" is pressed. */
  onPress?: () => void;
  /** Replaces the content of "[minutes]…[/minutes]", unless it's 0. */
  customNumber?: number | string;
  /**
   * Color of a text in "[color]…[/color]"; other tags don't use it.
   */
  textColor?: string;
  /**
   * Renders "[link]…[/link]". Without it, the content appears as plain text.
   */
  LinkComponent?: ComponentType<LinkProps & TextLinkProps>;
  /**
   * Spread after `url`, so a `url` in here replaces the one from the text.
   */
  linkProps?: LinkProps;
}

const bigSize = getResponsiveSizeExtended(24);

const tagStyles: Record<string, TextStyle> = {
  kSymphony: { fontFamily: design.fontFamilyKivoSymphony },
  b: { fontWeight: 'bold' },
  bl: { color: colors.blue500 },
  sb: { fontWeight: '600' },
  a: { textDecorationLine: 'underline' },
  l: { textDecorationLine: 'line-through' },
  d: { fontSize: bigSize, lineHeight: bigSize, color: colors.blue600, fontWeight: 'bold' },
};

/** Converts a text with tags such as "[b]…[/b]" to styled children for a `Text`, which sets the default style. */
export function replacerText<LinkProps extends object = object>({
  text = '',
  onPress,
  customNumber,
  textColor = colors.text900,
  LinkComponent,
  linkProps,
}: Options<LinkProps>): ReactNode[] {
  return parseMarkup(text).map((segment, index) => {
    if (typeof segment === 'string') return segment;
    const { tag, content, attrs } = segment;
    // For "[minutes]5[/minutes]", a `customNumber` of 10 gives "10", while 0 or undefined gives
    // "5".
    if (tag === 'minutes') return String(customNumber || content);
    if (tag === 'link' && LinkComponent) {
      return (
        <LinkComponent key={index} url={attrs['url']} {...(linkProps as LinkProps)}>
          {content}
        </LinkComponent>
      );
    }
    const style = tag === 'color' ? { color: textColor } : tagStyles[tag];
    if (!style) return content;
    // For other tags this is false, and spreading false adds no props.
    const anchorProps = tag === 'a' && ({ onPress, role: 'link' } as const);
    return (
      <Text key={index} style={style} {...anchorProps}>
        {content}
      </Text>
    );
  });
}
