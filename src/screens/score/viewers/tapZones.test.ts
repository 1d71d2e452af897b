/*
 * Checks the zones at a width of 400, where the edges lie at 100 and 300.
 */
import { expect, test } from 'vitest';
import { getTapZone } from './tapZones';

test('the outer quarters turn pages, but a tap exactly on their edge counts as the middle', () => {
  expect([0, 99, 100, 200, 300, 301, 400].map((x) => getTapZone(x, 400))).toEqual([
    'previous',
    'previous',
    'center',
    'center',
    'center',
    'next',
    'next',
  ]);
});
