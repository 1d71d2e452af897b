/*
 * Checks how a row's text decides its color and size, and when a rendered row takes over new
 * props. The rows become DOM elements, so the tests can read computed styles and find radio
 * buttons by their role.
 */
import type { ComponentProps } from 'react';
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { prepareApp } from '@/modules/app.test.setup';
import { StoreProvider, store } from '@/store';
import { ActionSheetListItem } from './ActionSheetListItem';

prepareApp();

const createRow = (props: ComponentProps<typeof ActionSheetListItem>) => (
  <StoreProvider store={store}>
    <ActionSheetListItem {...props} />
  </StoreProvider>
);

const black = 'rgba(26, 32, 46, 1.00)';
const red = 'rgba(224, 36, 36, 1.00)';

// The match is case-sensitive, so "delete set" stays black. Red wins over large: "Thank you,
// Blocked" has 14px, not 20px.
test.each([
  ['Title', { color: black, fontSize: '14px' }],
  ['Thank you', { color: black, fontSize: '20px' }],
  ['Delete set', { color: red, fontSize: '14px' }],
  ['delete set', { color: black, fontSize: '14px' }],
  ['Thank you, Blocked', { color: red, fontSize: '14px' }],
])('a row with the text "%s" has the right color and size', (text, expected) => {
  render(createRow({ text }));
  expect(getComputedStyle(screen.getByText(text))).toMatchObject(expected);
});

test('a row ignores a new text and `onPress` until its selection changes', async () => {
  const [oldOnPress, newOnPress] = [vi.fn(), vi.fn()];
  const { rerender } = render(createRow({ text: 'Title', selected: false, onPress: oldOnPress }));
  // `selected` is still false, so the memo comparison skips this render, and the row keeps "Title"
  // and `oldOnPress`.
  rerender(createRow({ text: 'Date', selected: false, onPress: newOnPress }));
  await userEvent.click(screen.getByRole('radio', { name: 'Title', checked: false }));
  rerender(createRow({ text: 'Date', selected: true, onPress: newOnPress }));
  await userEvent.click(screen.getByRole('radio', { name: 'Date', checked: true }));
  // One call without arguments: the row wraps `onPress`, so the press event isn't passed on.
  expect(oldOnPress.mock.calls).toEqual([[]]);
  expect(newOnPress.mock.calls).toEqual([[]]);
});
