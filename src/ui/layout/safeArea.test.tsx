/*
 * Renders a small component under a given safe-area context to check how `useAppSafeArea` combines
 * insets with a fallback.
 */
import { render } from '@testing-library/react';
import { type EdgeInsets, SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { expect, test } from 'vitest';
import { useAppSafeArea } from './safeArea';

// An inset of 0 counts as missing and gives way to the fallback, while 30 wins over 24.
test.each([
  [0, { top: 24 }, 24],
  [30, { top: 24 }, 30],
  [0, undefined, 0],
])('a safe-area inset of %i with the fallback %o becomes %i', (inset, fallback, expected) => {
  let area: EdgeInsets | undefined;
  function Reader() {
    // Hooks only work during rendering, so the result is passed out through a variable.
    area = useAppSafeArea(fallback);
    return null;
  }
  render(<Reader />, {
    wrapper: ({ children }) => (
      <SafeAreaInsetsContext value={{ top: inset, bottom: 0, left: 0, right: 0 }}>{children}</SafeAreaInsetsContext>
    ),
  });
  expect(area).toEqual({ top: expected, bottom: 0, left: 0, right: 0 });
});
