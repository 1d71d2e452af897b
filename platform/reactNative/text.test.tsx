import type { ReactNode } from 'react';
import { Text } from 'react-native';
import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';

/** Replaces the text nodes of a page with elements, as browsers do when they translate it. */
function translatePage(page: Element) {
  const texts = document.createTreeWalker(page, NodeFilter.SHOW_TEXT);
  const found: ChildNode[] = [];
  while (texts.nextNode()) found.push(texts.currentNode as ChildNode);
  for (const text of found) {
    const translated = document.createElement('font');
    text.replaceWith(translated);
    translated.textContent = text.textContent!.toUpperCase();
  }
}

const Key = ({ children }: { children: ReactNode }) => <Text>{children}</Text>;

test.each<[string, ReactNode, ReactNode, string]>([
  ['a changed text', 'C major', 'D major', 'D major'],
  ['a changed text in several parts', ['Page ', 1, ' of ', 2], ['Page ', 2, ' of ', 2], 'Page 2 of 2'],
  ['a changed text next to an empty child', ['C', undefined], ['D', undefined], 'D'],
  ['a removed text', ['a long tit', false, <Key key="badge">PDF</Key>], ['', false, <Key key="badge">PDF</Key>], 'PDF'],
  ['an added text', ['Title', false, <b key="badge">PDF</b>], ['Title', '…', <b key="badge">PDF</b>], 'Title…PDF'],
  ['an element added before a text', [false, 'Solo'], [<b key="on">On: </b>, 'Solo'], 'On: Solo'],
  ['an element replaced by a text', [<b key="on">On</b>, ' Solo'], ['Off'], 'Off'],
])('React still updates a page that the browser has translated: %s', (_, first, next, expected) => {
  const { container, rerender } = render(<Text>{first}</Text>);
  translatePage(container);
  rerender(<Text>{next}</Text>);
  // Parts that haven't changed may stay translated.
  expect(container.textContent?.toLowerCase()).toBe(expected.toLowerCase());
});

test.each([
  ['a text with `flex` can break within a word', { flex: 1 }, '0px'],
  ['a text with `flexShrink` can break within a word', [{ flexShrink: 1 }], '0px'],
  ['any other text only breaks between words', { fontSize: 12 }, ''],
])('%s', (_, style, minWidth) => {
  render(<Text style={style}>https://example.org</Text>);
  expect(getComputedStyle(screen.getByText('https://example.org')).minWidth).toBe(minWidth);
});
