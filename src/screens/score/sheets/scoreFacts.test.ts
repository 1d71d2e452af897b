/*
 * Checks how the facts of a score become text: first with known values, then with missing or
 * malformed ones.
 */
import { expect, test } from 'vitest';
import { getScoreStatRows, getScoreMetadataRows } from './scoreFacts';

const getValues = (rows: [string, string][]) => rows.map(([, value]) => value);

test('the stats and facts of a score are formatted', () => {
  // Months count from 0, so 11 is December. The date is built in local time, as the formatter
  // reads it, so "Dec 7" holds in any time zone. The division gives seconds, the unit of
  // dateCreated.
  const dateCreated = new Date(2024, 11, 7).getTime() / 1000;
  expect(getScoreStatRows({ rating: 4.26, hits: 8800, dateCreated })).toEqual([
    ['4.3', 'Rating'],
    ['8.8K', 'Views'],
    ['Dec 7', '2024'],
  ]);
  // The zeros and the empty list matter: 0 parts must show as "0" and no instruments as an empty
  // text, not as "-".
  const details = {
    pagesCount: 3,
    duration: '2:56',
    measures: 76,
    keysig: 'F major, D minor',
    instrumentations: ['duet'],
    partsCount: 0,
  };
  const moreDetails = {
    instruments: [],
    genres: [{ name: 'folk' }, { name: 'dance' }],
    privacy: 0,
    license: 'cc-zero',
  };
  expect(Object.fromEntries(getScoreMetadataRows({ ...details, ...moreDetails }))).toMatchObject({
    'score_action_sheet.pages': '3',
    'score_action_sheet.duration': '2:56',
    'score_action_sheet.measures': '76',
    'score_action_sheet.key_signature': 'F major, D minor',
    'score_action_sheet.ensemble': 'Duet',
    'score_action_sheet.part_count': '0',
    'score_action_sheet.part_names': '',
    'score_action_sheet.genre': 'Folk, Dance',
    'score_action_sheet.privacy': 'Everyone can see this score',
  });
});

test('unknown values are shown as "-" or "No views"', () => {
  expect(getScoreStatRows(null)).toEqual([
    ['-', 'Rating'],
    ['No views', 'Views'],
    ['-', '-'],
  ]);
  // An empty list, entries without a name and a null name all leave an empty genre text, which has
  // to become "-" like the absent fields.
  for (const genres of [[], ['folk', 'dance'] as never, [{ name: null }] as never])
    expect(new Set(getValues(getScoreMetadataRows({ genres })))).toEqual(new Set(['-']));
});
