import { PermissionsAndroid, type PermissionStatus } from 'react-native';
import { expect, test, vi } from 'vitest';
import { setEventReporter } from '@/reporting';
import { legacyUtils } from './legacyUtils';

const { formatDate, formatNumber, formatTimestamp, hashCode, isEmpty, makeIndexed, searchScores, toNumber } =
  legacyUtils;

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
])('the count %s reads %s', (count, text) => {
  expect(formatNumber(count)).toBe(text);
});

test.each<[string, unknown, unknown]>([
  ['a whole rating', toNumber(4), '4.0'],
  ['a rating between', toNumber(4.26), '4.3'],
  ['no rating', toNumber(null), null],
  ['a day in UTC', formatDate(Date.UTC(2024, 0, 5, 23, 59)), '2024-01-05'],
  ['a day on the device', formatTimestamp(new Date(2024, 0, 5, 23, 59).getTime() / 1000), 'Jan 05, 2024'],
  ['the hash of nothing', hashCode(''), 0],
  ['a short hash', hashCode('abc'), 96354],
  ['the hash of the smallest number', hashCode('polygenelubricants'), 2 ** 31],
  [
    'indexed items',
    makeIndexed([{ id: 7 }, { id: 8 }]),
    [
      { id: 7, key: '0' },
      { id: 8, key: '1' },
    ],
  ],
  ['no list', makeIndexed(undefined), []],
  ['empty values', [undefined, null, false, 0, '', '0'].map(isEmpty), Array(6).fill(true)],
  ['filled values', ['00', 1, true, [], {}].map(isEmpty), Array(5).fill(false)],
])('%s', (_, value, expected) => {
  expect(value).toEqual(expected);
});

const titles = [
  { title: 'Moonlight sonata' },
  { title: 'Blue moon' },
  { title: 'axb (live)' },
  { title: 'Let’s go' },
  { title: undefined },
];

test.each([
  ['Moon', ['Moonlight sonata', 'Blue moon']],
  ['a.b', []],
  ['(LIVE', ['axb (live)']],
  ["let's", ['Let’s go']],
  ['', ['Moonlight sonata', 'Blue moon', 'axb (live)', 'Let’s go', undefined]],
])('a search for "%s"', (text, found) => {
  expect(searchScores(titles, text).map(({ title }) => title)).toEqual(found);
});

test.each<[PermissionStatus | Error, string[], [title: string, params: object | undefined]]>([
  ['granted', ['granted'], ['Storage Permission: success', undefined]],
  ['denied', ['denied'], ['Storage Permission: failure', { status: 'denied' }]],
  [new Error('No answer'), ['denied'], ['Storage Permission: failure', {}]],
])('access to the storage: %s', async (answer, expectedWay, expectedReport) => {
  const request = vi.spyOn(PermissionsAndroid, 'request');
  if (answer instanceof Error) request.mockRejectedValue(answer);
  else request.mockResolvedValue(answer);
  const report = vi.fn();
  setEventReporter(report);
  const way: string[] = [];
  await legacyUtils.onGrantStoragePermission(
    () => way.push('granted'),
    () => way.push('denied'),
  );
  expect(way).toEqual(expectedWay);
  expect(report.mock.calls).toEqual([expectedReport]);
});
