/*
 * Checks that `Text` survives changes to the page that React doesn't know about, and that only
 * shrinkable texts may break within words. The translation tests render a text, swap its text
 * nodes for elements, then render new content into the same container.
 */
import type { ReactNode } from 'react';
import { Text } from 'react-native';
import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';

/** Replaces the text nodes of a page with elements, as browsers do when they translate it. */
function translatePage(page: Element) {
  // Collects all nodes before replacing any, because the walker couldn't go on from a node that is
  // no longer in the page.
  const walker = document.createTreeWalker(page, NodeFilter.SHOW_TEXT);
  const textNodes: ChildNode[] = [];
  while (walker.nextNode()) textNodes.push(walker.currentNode as ChildNode);
  for (const text of textNodes) {
    const translatedElement = document.createElement('font');
    text.replaceWith(translatedElement);
    translatedElement.textContent = text.textContent!.toUpperCase();
  }
}

const Badge = ({ children }: { children: ReactNode }) => <Text>{children}</Text>;

// Each row has a name, the content before and after, and the expected text. `joinTexts` turns
// 'Page ', 1, ' of ', 2 into the single string 'Page 1 of 2', so React replaces it as a whole.
test.each<[string, ReactNode, ReactNode, string]>([
  ['a changed text', 'C major', 'D major', 'D major'],
  ['a changed text in several parts', ['Page ', 1, ' of ', 2], ['Page ', 2, ' of ', 2], 'Page 2 of 2'],
  ['a changed text next to an empty child', ['C', undefined], ['D', undefined], 'D'],
  [
    'a removed text',
    ['a long tit', false, <Badge key="badge">PDF</Badge>],
    ['', false, <Badge key="badge">PDF</Badge>],
    'PDF',
  ],
  ['an added text', ['Title', false, <b key="badge">PDF</b>], ['Title', '…', <b key="badge">PDF</b>], 'Title…PDF'],
  ['an element added before a text', [false, 'Solo'], [<b key="on">On: </b>, 'Solo'], 'On: Solo'],
  ['an element replaced by a text', [<b key="on">On</b>, ' Solo'], ['Off'], 'Off'],
])('React still updates a page that the browser has translated: %s', (_, firstContent, nextContent, expected) => {
  const { container, rerender } = render(<Text>{firstContent}</Text>);
  translatePage(container);
  rerender(<Text>{nextContent}</Text>);
  // Parts that haven't changed may stay translated.
  expect(container.textContent?.toLowerCase()).toBe(expected.toLowerCase());
});

// `withBreaks` adds `minWidth: 0` only for a truthy `flex` or `flexShrink`. With just `fontSize:
// 12`, it stays unset and reads as ''. The array checks that nested styles are flattened first.
test.each([
  ['a text with `flex` can break within a word', { flex: 1 }, '0px'],
  ['a text with `flexShrink` can break within a word', [{ flexShrink: 1 }], '0px'],
  ['any other text only breaks between words', { fontSize: 12 }, ''],
])('%s', (_, style, minWidth) => {
  render(<Text style={style}>https://example.org</Text>);
  expect(getComputedStyle(screen.getByText('https://example.org')).minWidth).toBe(minWidth);
});
