/*
 * Checks which parts of an HTML string HtmlText shows, and that markup able to run code leaves
 * nothing but its harmless text.
 */
import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { HtmlText } from './htmlText';

test('HtmlText formats the tags it knows and keeps the text of all others', () => {
  const html =
    '<p>Learn <b>three</b> <span>chords</span></p><ul><li>Am</li><li>Dm</li></ul><a href="https://example.org">more</a>';
  const { container } = render(<HtmlText html={html} tagStyles={{ b: { fontSize: 21 } }} />);
  // The unknown span loses its tag but not its word.
  expect(container.textContent).toBe('Learn three chordsAmDmmore');
  // The size comes from `tagStyles`, which is applied on top of the built-in bold.
  expect(getComputedStyle(screen.getByText('three')).fontSize).toBe('21px');
  expect(screen.getByRole('link', { name: 'more' })).toBeTruthy();
});

test.each([
  ['scripts', '<script>alert(1)</script><p>safe</p>'],
  ['styles', '<style>p { color: red }</style><p>safe</p>'],
  ['event handlers', '<p onclick="alert(1)">safe<img src="x" onerror="alert(1)"></p>'],
  ['links that run code', '<a href="javascript:alert(1)">safe</a>'],
])('HtmlText doesn’t render %s', (_, html) => {
  const { container } = render(<HtmlText html={html} />);
  expect(container.textContent).toBe('safe');
  // Includes [role=link], because HtmlText renders links as Text with that role.
  expect(container.querySelector('script, style, img, a, [onclick], [role=link]')).toBeNull();
});
