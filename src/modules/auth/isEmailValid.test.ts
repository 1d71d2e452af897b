import { expect, test } from 'vitest';
import { isEmailValid } from './isEmailValid';

const a = (count: number) => 'a'.repeat(count);

test.each([
  'anna@example.com',
  'Anna.Lee@Mail.Example.COM',
  "o'neil+notes@example.com",
  'a`b@example.com',
  'anna@my--host.example',
  'anna@example.c-m',
  `${a(64)}@example.com`,
  `anna@${a(63)}.com`,
  `${a(64)}@${a(63)}.${a(63)}.${a(57)}.com`,
])('%s is a valid email address', (text) => expect(isEmailValid(text)).toBe(true));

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
  `${a(65)}@example.com`,
  `anna@${a(64)}.com`,
  `${a(64)}@${a(63)}.${a(63)}.${a(58)}.com`,
  // A pattern that backtracks too much would never finish with these.
  `a@${a(250)}`,
  `a@${'a-'.repeat(120)}`,
])('"%s" is not a valid email address', (text) => expect(isEmailValid(text)).toBe(false));
