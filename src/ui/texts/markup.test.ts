/*
 * Pins down what `parseMarkup` takes for a tag, first by exact segments, then by checking that odd
 * brackets lose no text.
 */
import { expect, test } from 'vitest';
import { parseMarkup } from './markup';

const createSegment = (tag: string, content: string, attrs = {}) => ({ tag, content, attrs });

test.each([
  ['', []],
  ['plain', ['plain']],
  ['a [b]bold[/b] word', ['a ', createSegment('b', 'bold'), ' word']],
  ['[b]one[/b][c]two[/c]', [createSegment('b', 'one'), createSegment('c', 'two')]],
  ['[kSymphony]N[/kSymphony]ice', [createSegment('kSymphony', 'N'), 'ice']],
  ['[link url=/legal/terms?a=b c]terms[/link]', [createSegment('link', 'terms', { url: '/legal/terms?a=b c' })]],
  ['two\n[b]li\nnes[/b]', ['two\n', createSegment('b', 'li\nnes')]],
  ['[b][/b]', [createSegment('b', '')]],
])('parses %j', (text, segments) => {
  expect(parseMarkup(text)).toEqual(segments);
});

test.each([
  'open [b]never closed',
  'closed [/b] never opened',
  'a marker [n]osName[n] and [line]',
  'Prelude [remastered] (1903)',
  '[b wrong[/b]',
  '[b]crossed [a]tags[/b] here[/a]',
  '[[b]]odd[[/b]]',
])('keeps all the text of %j', (text) => {
  // Writes the tags back around their content, so a pair that was found also has to add up to the
  // input: "[[b]]odd[[/b]]" gives "[", a `b` with "]odd[", and "]". Attributes aren't written
  // back, so these texts have none.
  const parts = parseMarkup(text).map((segment) =>
    typeof segment === 'string' ? segment : `[${segment.tag}]${segment.content}[/${segment.tag}]`,
  );
  expect(parts.join('')).toBe(text);
});
