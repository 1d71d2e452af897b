/*
 * Pins down the exact results of the helpers in `legacyUtils`: formatting of counts, ratings and
 * dates, hashing, list keys, search, and the storage permission request. Most cases are table rows
 * of input and expected output. The permission test replaces the native request and the event
 * reporter, then checks both the callback and the report.
 */
import { PermissionsAndroid, type PermissionStatus } from 'react-native';
import { expect, test, vi } from 'vitest';
import { setEventReporter } from '@/reporting';
import { legacyUtils } from './legacyUtils';

/**
 * Taken off the object, so these functions have to work without `this`.
 */
const { formatDate, formatNumber, formatTimestamp, hashCode, isEmpty, makeIndexed, searchScores, toNumber } =
  legacyUtils;

// Both limits are exclusive: 1000 is still written in full, and 1,000,000 still counts in
// thousands. Rounding comes after the division, so 999,999 becomes 999.999 and then "1,000K".
test.each<[number | null | undefined, string | null | undefined]>([
  [0, '0'],
  [12.5, '12.5'],
  [999, '999'],
  [1000, '1000'],
  [1001, '1K'],
  [1500, '1.5K'],
  [999_999, '1,000K'],
  [1_000_000, '1,000K'],
  [2_000_000, '2M'],
  [2_460_000, '2.5M'],
  [null, null],
  [undefined, undefined],
])('the count %s is shown as %s', (count, text) => {
  expect(formatNumber(count)).toBe(text);
});

// The times are one minute before midnight, so that using the wrong time zone can shift the day.
// The hash of "abc" is 97·31² + 98·31 + 99 = 96354. The long word hashes to -2³¹, whose absolute
// value doesn't fit into a signed 32-bit integer.
test.each<[string, unknown, unknown]>([
  ['a whole rating has one decimal', toNumber(4), '4.0'],
  ['a rating is rounded to one decimal', toNumber(4.26), '4.3'],
  ['a missing rating stays null', toNumber(null), null],
  ['formatDate returns the day in UTC', formatDate(Date.UTC(2024, 0, 5, 23, 59)), '2024-01-05'],
  [
    'formatTimestamp returns the day in the device’s time zone',
    formatTimestamp(new Date(2024, 0, 5, 23, 59).getTime() / 1000),
    'Jan 05, 2024',
  ],
  ['an empty text has the hash 0', hashCode(''), 0],
  ['a text always has the same hash', hashCode('abc'), 96354],
  ['a hash is never negative', hashCode('polygenelubricants'), 2 ** 31],
  [
    'items have their position as key',
    makeIndexed([{ id: 7 }, { id: 8 }]),
    [
      { id: 7, key: '0' },
      { id: 8, key: '1' },
    ],
  ],
  ['a missing list becomes an empty one', makeIndexed(undefined), []],
  [
    'isEmpty returns true for empty values and for "0"',
    [undefined, null, false, 0, '', '0'].map(isEmpty),
    Array(6).fill(true),
  ],
  ['isEmpty returns false for other values', ['00', 1, true, [], {}].map(isEmpty), Array(5).fill(false)],
])('%s', (_, value, expected) => {
  expect(value).toEqual(expected);
});

/**
 * The curly apostrophe, the umlaut, the bracket and the missing title each serve a search below.
 */
const scores = [
  { title: 'Moonlight sonata' },
  { title: 'Blue moon' },
  { title: 'axb (live)' },
  { title: 'Let’s go' },
  { title: 'Für Elise' },
  { title: undefined },
];

// Search text is taken literally: "a.b" must not match "axb", and "(LIVE" would be an invalid
// pattern. Only an empty search returns the score without a title.
test.each([
  ['Moon', ['Moonlight sonata', 'Blue moon']],
  ['a.b', []],
  ['(LIVE', ['axb (live)']],
  ["let's", ['Let’s go']],
  ['fur', ['Für Elise']],
  ['elise ', ['Für Elise']],
  ['', ['Moonlight sonata', 'Blue moon', 'axb (live)', 'Let’s go', 'Für Elise', undefined]],
])('searching for "%s" finds %j', (text, expectedTitles) => {
  expect(searchScores(scores, text).map(({ title }) => title)).toEqual(expectedTitles);
});

// A request that throws counts as a denial, but its report has no status.
test.each<[PermissionStatus | Error, string[], [title: string, params: object | undefined]]>([
  ['granted', ['granted'], ['Storage Permission: success', undefined]],
  ['denied', ['denied'], ['Storage Permission: failure', { status: 'denied' }]],
  [new Error('No answer'), ['denied'], ['Storage Permission: failure', {}]],
])('a storage permission request that ends with "%s" counts as %j', async (result, expectedCalls, expectedReport) => {
  const requestSpy = vi.spyOn(PermissionsAndroid, 'request');
  if (result instanceof Error) requestSpy.mockRejectedValue(result);
  else requestSpy.mockResolvedValue(result);
  const reportEvent = vi.fn();
  // Must be set before the request, or the report would miss the mock.
  setEventReporter(reportEvent);
  const calls: string[] = [];
  await legacyUtils.onGrantStoragePermission(
    () => calls.push('granted'),
    () => calls.push('denied'),
  );
  // Comparing the whole array also proves that exactly one callback ran, and only once.
  expect(calls).toEqual(expectedCalls);
  expect(reportEvent.mock.calls).toEqual([expectedReport]);
});
