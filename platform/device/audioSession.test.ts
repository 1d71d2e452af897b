import { expect, test, vi } from 'vitest';
import { takeTurn } from './audioSession';

test('who begins to sound pauses who did before, and never itself', () => {
  const [score, lesson] = [{ pause: vi.fn() }, { pause: vi.fn() }];
  for (const sounding of [score, lesson, lesson]) takeTurn(sounding);
  expect([score, lesson].map(({ pause }) => pause.mock.calls.length)).toEqual([1, 0]);
});
