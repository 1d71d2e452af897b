/*
 * Tests `isEmailValid` with addresses just inside and just outside its rules for characters, dots,
 * hyphens and lengths.
 */
import { expect, test } from 'vitest';
import { isEmailValid } from './isEmailValid';

const repeatA = (count: number) => 'a'.repeat(count);

// The last address has exactly the maximum length: 64 + 1 + 63 + 1 + 63 + 1 + 57 + 4 = 254
// characters.
test.each([
  'anna@example.com',
  'Anna.Lee@Mail.Example.COM',
  "o'neil+notes@example.com",
  'a`b@example.com',
  'anna@my--host.example',
  'anna@example.c-m',
  `${repeatA(64)}@example.com`,
  `anna@${repeatA(63)}.com`,
  `${repeatA(64)}@${repeatA(63)}.${repeatA(63)}.${repeatA(57)}.com`,
])('%s is a valid email address', (text) => expect(isEmailValid(text)).toBe(true));

// Its counterpart here has a last long label of 58 characters, which makes 255, although each part
// is within its own limit.
test.each([
  '',
  'anna',
  'anna@example',
  'anna@example.c',
  'anna@example.1com',
  'anna@example.com-',
  'anna@-example.com',
  '.anna@example.com',
  'anna.@example.com',
  'an..na@example.com',
  '`anna@example.com',
  'an na@example.com',
  'anna@example.com ',
  'anna@home@example.com',
  'änna@example.com',
  `${repeatA(65)}@example.com`,
  `anna@${repeatA(64)}.com`,
  `${repeatA(64)}@${repeatA(63)}.${repeatA(63)}.${repeatA(58)}.com`,
  // A pattern that backtracks too much would never finish with these.
  `a@${repeatA(250)}`,
  `a@${'a-'.repeat(120)}`,
])('"%s" is not a valid email address', (text) => expect(isEmailValid(text)).toBe(false));
