import type { ReactNode } from 'react';
import { Text } from 'react-native';
import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';

/** Does what a browser's translator does to a page: elements of its own take the place of the texts. */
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
  ['a text', 'C major', 'D major', 'D major'],
  ['a text in pieces', ['Page ', 1, ' of ', 2], ['Page ', 2, ' of ', 2], 'Page 2 of 2'],
  ['a text beside nothing', ['C', undefined], ['D', undefined], 'D'],
  [
    'a text that goes',
    ['a long tit', false, <Key key="badge">PDF</Key>],
    ['', false, <Key key="badge">PDF</Key>],
    'PDF',
  ],
  ['a text that comes', ['Title', false, <b key="badge">PDF</b>], ['Title', '…', <b key="badge">PDF</b>], 'Title…PDF'],
  ['an element that comes before a text', [false, 'Solo'], [<b key="on">On: </b>, 'Solo'], 'On: Solo'],
  ['an element that gives way to a text', [<b key="on">On</b>, ' Solo'], ['Off'], 'Off'],
])('on a page that the browser translates, %s is shown as it is now', (_, first, next, expected) => {
  const { container, rerender } = render(<Text>{first}</Text>);
  translatePage(container);
  rerender(<Text>{next}</Text>);
  // What didn't change may stay translated.
  expect(container.textContent?.toLowerCase()).toBe(expected.toLowerCase());
});

test.each([
  ['a text that may shrink breaks within a word', { flex: 1 }, '0px'],
  ['so does one that only shrinks', [{ flexShrink: 1 }], '0px'],
  ['a label keeps its words whole', { fontSize: 12 }, ''],
])('%s', (_, style, minWidth) => {
  render(<Text style={style}>https://example.org</Text>);
  expect(getComputedStyle(screen.getByText('https://example.org')).minWidth).toBe(minWidth);
});
