import { expect, test } from 'vitest';
import {
  getInstrumentTitle,
  getKeySignatureTitle,
  getLicenseTitle,
  getPrivacyTitle,
  getRatingTitle,
  formatInstruments,
} from './scoreTitles';

test.each<[string, string, string]>([
  ['a known instrument', getInstrumentTitle({ name: 'piano' }), 'Piano'],
  ['a family and its instrument', getInstrumentTitle('gongs.flat'), 'Flat'],
  ['what follows an instrument', getInstrumentTitle('gongs.flat.low_tuned'), 'Flat (Low Tuned)'],
  ['what follows, already in parentheses', getInstrumentTitle('gongs.flat.(low)'), 'Flat (Low)'],
  ['letters with marks', getInstrumentTitle('gongs.élan vital'), 'élan Vital'],
  ['an instrument without a name', getInstrumentTitle({}), ''],
  ['a part without a name', getInstrumentTitle({ name: '' }), ''],
  ['a list', formatInstruments([{ name: 'alto.saxophone' }, { name: '' }, 'piano']), 'Alto Saxophone, Piano'],
  ['a rating', getRatingTitle(4), '4.0'],
  ['no rating yet', getRatingTitle(0), '-'],
  ['an unknown licence', getLicenseTitle('my-own.licence'), 'MY OWN LICENCE'],
  ['a licence that is no text', getLicenseTitle(5), ''],
  ['public', getPrivacyTitle(0), 'Everyone can see this score'],
  ['0 as text', getPrivacyTitle('0'), 'Only you can see this score'],
  ['private', getPrivacyTitle(1), 'Only you can see this score'],
  ['C major', getKeySignatureTitle(0), 'C, a'],
  ['G major', getKeySignatureTitle(1), 'G, e'],
  ['a key that no table knows', getKeySignatureTitle(9), '9'],
  ['a key as text', getKeySignatureTitle('g major'), 'G major'],
  ['no key', getKeySignatureTitle(undefined), ''],
])('%s', (_, title, expected) => {
  expect(title).toBe(expected);
});
