import { render } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { AnimationPlayer } from './animationPlayer';

afterEach(() => vi.useRealTimers());

test('finishes, once, also when its file never comes', async () => {
  vi.useFakeTimers();
  const onFinish = vi.fn();
  render(<AnimationPlayer autoPlay source={{ uri: '/assets/no-such-animation.json' }} onFinish={onFinish} />);
  await vi.advanceTimersByTimeAsync(10_000);
  expect(onFinish).toHaveBeenCalledTimes(1);
});

test('waits for its play', async () => {
  vi.useFakeTimers();
  const onFinish = vi.fn();
  render(<AnimationPlayer source={{ uri: '/assets/no-such-animation.json' }} onFinish={onFinish} />);
  await vi.advanceTimersByTimeAsync(10_000);
  expect(onFinish).not.toHaveBeenCalled();
});
