import { expect, test } from 'vitest';
import { getFigures, getMetadata } from './scoreFacts';

const getValues = (rows: [string, string][]) => rows.map(([, value]) => value);

test('figures and facts of a score', () => {
  const dateCreated = new Date(2024, 11, 7).getTime() / 1000;
  expect(getFigures({ rating: 4.26, hits: 8800, dateCreated })).toEqual([
    ['4.3', 'Rating'],
    ['8.8K', 'Views'],
    ['Dec 7', '2024'],
  ]);
  const facts = {
    pagesCount: 3,
    duration: '2:56',
    measures: 76,
    keysig: 'F major, D minor',
    instrumentations: ['duet'],
    partsCount: 0,
  };
  const more = { instruments: [], genres: [{ name: 'folk' }, { name: 'dance' }], privacy: 0, license: 'cc-zero' };
  expect(getValues(getMetadata({ ...facts, ...more })).slice(0, 9)).toEqual([
    '3',
    '2:56',
    '76',
    'F major, D minor',
    'Duet',
    '0',
    '',
    'Folk, Dance',
    'Everyone can see this score',
  ]);
});

test('what is unknown', () => {
  expect(getFigures(null)).toEqual([
    ['-', 'Rating'],
    ['No views', 'Views'],
    ['-', '-'],
  ]);
  expect(new Set(getValues(getMetadata({ genres: [] })))).toEqual(new Set(['-']));
});
