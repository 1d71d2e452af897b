/*
 * Checks the text for dates around a fixed clock of 23:30, late enough for an age of 23 hours to
 * fall on the same calendar day. Dates are built from local parts, as the expected times are local
 * too, and are passed in seconds.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { formatDate } from './relativeDate';

/** May 15, 2024, 23:30 in the device's time zone. */
const now = new Date(2024, 4, 15, 23, 30);
/**
 * A negative number gives a time in the future.
 */
const minutesAgo = (minutes: number) => new Date(now.getTime() - minutes * 60_000);

beforeEach(() => void vi.useFakeTimers({ now }));
afterEach(() => void vi.useRealTimers());

// Days are counted in full 24 hours: 23:00 two dates back is 48.5 hours ago and gives 2, but 23:50
// is under 48 hours and gives 1.
test.each<[Date, string]>([
  [minutesAgo(-1), 'just now'],
  [minutesAgo(-60), 'just now'],
  [minutesAgo(0.5), 'just now'],
  [minutesAgo(1.9), 'just now'],
  [minutesAgo(2), '2 minutes ago'],
  [minutesAgo(58), '58 minutes ago'],
  [minutesAgo(59), '59 minutes ago'],
  [minutesAgo(60), '1 hours ago'],
  [minutesAgo(22 * 60 + 59), '22 hours ago'],
  [minutesAgo(23 * 60), 'today at 0:30'],
  [new Date(2024, 4, 14, 21, 5), 'yesterday at 21:05'],
  [new Date(2024, 4, 13, 23, 0), '2 days ago'],
  [new Date(2024, 4, 13, 23, 50), '1 days ago'],
  [new Date(2024, 3, 30, 12, 0), 'April 30'],
  [new Date(2023, 4, 15, 12, 0), 'May 15, 2023'],
])('%s is shown as "%s"', (date, text) => {
  expect(formatDate(date.getTime() / 1000)).toBe(text);
});

test('yesterday is the previous calendar day, even if it was in another month and year', () => {
  // Moves the fake clock that `beforeEach` has installed.
  vi.setSystemTime(new Date(2024, 0, 1, 0, 10));
  expect(formatDate(new Date(2023, 11, 31, 23, 59).getTime() / 1000)).toBe('yesterday at 23:59');
});
