import { afterEach, expect, test, vi } from 'vitest';
import { startNotation } from './notationClient';

class FakeWorker {
  static started: FakeWorker[] = [];
  onmessage = (_message: { data: object }) => {};
  postMessage = vi.fn<(call: { id: number }) => void>();
  terminate = vi.fn();
  constructor() {
    FakeWorker.started.push(this);
  }
}

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test('a score that takes far too long is given up, and another worker opens the next one', async () => {
  vi.useFakeTimers();
  vi.stubGlobal('Worker', FakeWorker);
  const call = startNotation();
  const [first] = FakeWorker.started;
  const endless = expect(call('timeline')).rejects.toThrow('in time');
  vi.advanceTimersByTime(60_000); // what was asked for before takes its time
  expect(first!.terminate).not.toHaveBeenCalled();
  first!.onmessage({ data: { begun: 1000 } });
  vi.advanceTimersByTime(60_000);
  await endless;
  expect(first!.terminate).toHaveBeenCalled();

  const next = call('barPages');
  const second = FakeWorker.started[1]!;
  second.onmessage({ data: { begun: 1000 } });
  second.onmessage({ data: { id: second.postMessage.mock.calls[0]![0].id, result: [] } });
  vi.advanceTimersByTime(60_000);
  expect(await next).toEqual([]);
  expect(second.terminate).not.toHaveBeenCalled();
});
