/*
 * Renders the text components into a DOM and checks what a user would see: computed styles, text
 * content and roles. The AppText cases cover which prop wins when two set the same style or text.
 * The replacerText test sends one text with several tags through the parser and then clicks the
 * results. The TruncatedText test relies on a fixed character width, so its expected length can be
 * worked out by hand.
 */
import { Text } from 'react-native';
import { act, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { AppText, type AppTextProps } from './AppText';
import { ListTitleWithMore } from './ListTitle';
import { replacerText, type TextLinkProps } from './replacerText';
import { textHelpers } from './textHelpers';
import { TruncatedText } from './TruncatedText';

/**
 * Reads the style of the element that directly holds the text, and `getByText` throws unless
 * exactly one element matches.
 */
const getStyle = (text: string) => getComputedStyle(screen.getByText(text));

// Each row has a name, the props and the CSS properties to compare. The colors are the tokens in
// computed form: the default `#180036` becomes 24, 0, 54. `contentTertiary` exists in both
// palettes, and 167, 164, 169 is `#A7A4A9` from `brandColors`, not `#A5B1C1` from `colors`.
test.each<[string, AppTextProps, Record<string, string>]>([
  ['the primary color by default', {}, { color: 'rgba(24, 0, 54, 1.00)' }],
  [
    'oldColor instead of brandColor',
    { oldColor: 'gray500', brandColor: 'accentBrand' },
    { color: 'rgba(96, 112, 135, 1.00)' },
  ],
  [
    'the brand palette for a name in both palettes',
    { brandColor: 'contentTertiary' },
    { color: 'rgba(167, 164, 169, 1.00)' },
  ],
  [
    'the font family of font, but the size and weight of oldFont',
    { font: 'f20w500vf', oldFont: 'f14w500' },
    { 'font-family': 'KivoSans-Semibold', 'font-size': '14px', 'font-weight': '500' },
  ],
  ["the font size in the caller's style", { font: 'f20w500vf', style: { fontSize: 11 } }, { 'font-size': '11px' }],
])('AppText uses %s', (_, props, expected) => {
  // `rawText` comes after the spread, so a row can't replace the text that the query looks for.
  render(<AppText {...props} rawText="Étude" />);
  const style = getStyle('Étude');
  for (const [name, value] of Object.entries(expected)) expect(style.getPropertyValue(name)).toBe(value);
});

test('AppText uses the translated text instead of the raw text', () => {
  render(<AppText localized="actions.close" rawText="raw" />);
  expect(screen.getByText('Close')).toBeTruthy();
  expect(screen.queryByText('raw')).toBeNull();
});

test('titleCase capitalizes each word and keeps double spaces', () => {
  // The "ü" matters: a pattern based on `\b\w` would see a word start after it and return "FüR".
  expect(textHelpers.titleCase('für  elise')).toBe('Für  Elise');
});

/**
 * Prints its `url`, so that the text content proves that the address in the tag reached the
 * component.
 */
const Link = ({ url, children }: TextLinkProps) => (
  <Text role="link">
    {children} at {url}
  </Text>
);

test('replacerText turns the tags of a text into styles, links and numbers', async () => {
  const onPress = vi.fn();
  const text =
    'Play [b]daily[/b], [c]say[/c] [minutes]23[/minutes] minutes. [a]Why?[/a] [l]Never[/l] [link url=/terms]Terms[/link]';
  const { container } = render(<Text>{replacerText({ text, onPress, customNumber: 15, LinkComponent: Link })}</Text>);

  expect(container.textContent).toBe('Play daily, say 15 minutes. Why? Never Terms at /terms');
  expect(getStyle('daily').fontWeight).toBe('bold');
  // The `[l]` text must not react to a press, while the `[a]` text must be a link that calls
  // `onPress`.
  await userEvent.click(screen.getByText('Never'));
  expect(onPress).not.toHaveBeenCalled();
  await userEvent.click(screen.getByRole('link', { name: 'Why?' }));
  expect(onPress).toHaveBeenCalledTimes(1);
});

test('replacerText keeps the number in the text if the custom number is 0', () => {
  const { container } = render(<Text>{replacerText({ text: '[minutes]23[/minutes]', customNumber: 0 })}</Text>);
  expect(container.textContent).toBe('23');
});

test('TruncatedText cuts off a long text before the badge, unless width is null', async () => {
  // Without a canvas, `measureTextWidth` returns half the font size for each character: 7 points.
  const longText = 'a'.repeat(100);
  const { container, rerender } = render(
    <TruncatedText text={longText} width={300} numberOfLines={2} badge={<Text>PDF</Text>} />,
  );
  // In tests, the badge is as wide as the window, 390, so (600 - 390 - 40) / 7.7 = 22 characters fit.
  await vi.waitFor(() => expect(container.textContent).toBe(`${'a'.repeat(22)}…  PDF`));

  rerender(<TruncatedText text={longText} width={null} badge={<Text>PDF</Text>} />);
  expect(container.textContent).toBe(`${longText}  `);
  rerender(<TruncatedText text="short" width={null} alwaysShowBadge badge={<Text>PDF</Text>} />);
  // Lets pending updates finish, so that a late truncation would show up in the next check.
  await act(async () => {});
  expect(container.textContent).toBe('short  PDF');
});

test("a list title without onMorePress isn't a button", () => {
  render(<ListTitleWithMore text="Popular" />);
  expect(screen.queryByRole('button')).toBeNull();
});
