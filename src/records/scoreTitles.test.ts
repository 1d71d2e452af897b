/*
 * Checks the texts shown for instruments, ratings, licenses, privacy and keys, including missing
 * values and codes without a translation.
 */
import { expect, test } from 'vitest';
import {
  getInstrumentTitle,
  getKeySignatureTitle,
  getLicenseTitle,
  getPrivacyTitle,
  formatRating,
  formatInstruments,
} from './scoreTitles';

// The titles are computed while this table is built, so an exception in one call stops the whole
// file instead of failing a single test. For "gongs.flat.low_tuned", the last part is first put in
// parentheses, then "gongs." is removed, separators become spaces and words are capitalized. "Alto
// Saxophone" must come from a translation, because the fallback would drop "alto" as the family.
// Privacy is compared strictly, so only the number 0 is public and the string "0" is private.
test.each<[string, string, string]>([
  ['a known instrument has a translated title', getInstrumentTitle({ name: 'piano' }), 'Piano'],
  ['the title of an instrument doesn’t contain its family', getInstrumentTitle('gongs.flat'), 'Flat'],
  ['the variant of an instrument is in parentheses', getInstrumentTitle('gongs.flat.low_tuned'), 'Flat (Low Tuned)'],
  [
    'a variant that is already in parentheses gets no second pair',
    getInstrumentTitle('gongs.flat.(low)'),
    'Flat (Low)',
  ],
  ['a letter with an accent isn’t capitalized', getInstrumentTitle('gongs.élan vital'), 'élan Vital'],
  ['an instrument without a name has an empty title', getInstrumentTitle({}), ''],
  ['an instrument with an empty name has an empty title', getInstrumentTitle({ name: '' }), ''],
  [
    'instruments are listed without unnamed ones',
    formatInstruments([{ name: 'alto.saxophone' }, { name: '' }, 'piano']),
    'Alto Saxophone, Piano',
  ],
  ['a rating has one decimal', formatRating(4), '4.0'],
  ['a rating of 0 is shown as a dash', formatRating(0), '-'],
  ['an unknown license is shown in capital letters', getLicenseTitle('my-own.licence'), 'MY OWN LICENCE'],
  ['a license that isn’t a string has an empty title', getLicenseTitle(5), ''],
  ['a score with privacy 0 is public', getPrivacyTitle(0), 'Everyone can see this score'],
  ['a score with privacy "0" is private', getPrivacyTitle('0'), 'Only you can see this score'],
  ['a score with privacy 1 is private', getPrivacyTitle(1), 'Only you can see this score'],
  ['key 0 is C major or A minor', getKeySignatureTitle(0), 'C, a'],
  ['key 1 is G major or E minor', getKeySignatureTitle(1), 'G, e'],
  ['an unknown key is shown unchanged', getKeySignatureTitle(9), '9'],
  ['a key that is a string is capitalized', getKeySignatureTitle('g major'), 'G major'],
  ['a missing key has an empty title', getKeySignatureTitle(undefined), ''],
])('%s', (_, title, expected) => {
  // The first column only names the test.
  expect(title).toBe(expected);
});
