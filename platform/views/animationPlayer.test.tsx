/*
 * Checks with fake timers when AnimationPlayer reports its end, using a file that doesn't exist.
 */
import { render } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import '../../service/testClient';
import { AnimationPlayer } from './animationPlayer';

afterEach(() => vi.useRealTimers());

test('an animation calls onFinish once even if its file can’t be loaded', async () => {
  vi.useFakeTimers();
  const onFinish = vi.fn();
  render(<AnimationPlayer autoPlay source={{ uri: '/assets/no-such-animation.json' }} onFinish={onFinish} />);
  // Well beyond the deadline of 2000 ms that applies while the length is unknown, so a second call
  // would show up here.
  await vi.advanceTimersByTimeAsync(10_000);
  expect(onFinish).toHaveBeenCalledTimes(1);
});

test('an animation without autoPlay doesn’t play by itself', async () => {
  vi.useFakeTimers();
  const onFinish = vi.fn();
  render(<AnimationPlayer source={{ uri: '/assets/no-such-animation.json' }} onFinish={onFinish} />);
  await vi.advanceTimersByTimeAsync(10_000);
  // A failed load also ends in finish(), which does nothing until play() was called.
  expect(onFinish).not.toHaveBeenCalled();
});
