import { afterEach, expect, test, vi } from 'vitest';
import { createNotationClient } from './notationClient';

class FakeWorker {
  static started: FakeWorker[] = [];
  onmessage = (_message: { data: object }) => {};
  onerror = () => {};
  postMessage = vi.fn<(call: { id: number }) => void>();
  terminate = vi.fn();
  constructor() {
    FakeWorker.started.push(this);
  }
}

afterEach(() => {
  FakeWorker.started = [];
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test('a call that takes far too long is rejected, and the next one gets a new worker', async () => {
  vi.useFakeTimers();
  vi.stubGlobal('Worker', FakeWorker);
  const call = createNotationClient();
  const endless = expect(call('timeline')).rejects.toThrow('in time');
  const [first] = FakeWorker.started;
  vi.advanceTimersByTime(60_000); // waiting for earlier work doesn't count
  expect(first!.terminate).not.toHaveBeenCalled();
  first!.onmessage({ data: { begun: 1000 } });
  vi.advanceTimersByTime(30_000); // a valid score can take this long on a busy device
  expect(first!.terminate).not.toHaveBeenCalled();
  vi.advanceTimersByTime(30_000);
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

test.each<[string, (worker: FakeWorker) => void]>([
  ['its script', (worker) => worker.onerror()],
  ['the notation library', (worker) => worker.onmessage({ data: { id: 1, error: 'no network', isBroken: true } })],
])('a worker that can’t load %s is replaced', async (_, fail) => {
  vi.stubGlobal('Worker', FakeWorker);
  const call = createNotationClient();
  const calls = Promise.allSettled([call('warmUp'), call('timeline')]);
  fail(FakeWorker.started[0]!);
  expect((await calls).map(({ status }) => status)).toEqual(['rejected', 'rejected']);

  const next = call('barPages');
  FakeWorker.started[1]!.onmessage({ data: { id: 3, result: [] } });
  expect(await next).toEqual([]);
});

test('a new worker first reads the score that the failed one had read', async () => {
  vi.stubGlobal('Worker', FakeWorker);
  const call = createNotationClient();
  const file = new Uint8Array([1]);
  const read = call('read', file);
  const [first] = FakeWorker.started;
  first!.onmessage({ data: { id: 1, result: {} } });
  await read;
  first!.onerror();
  void call('barPages');
  const asked = FakeWorker.started[1]!.postMessage.mock.calls.map(([message]) => message);
  expect(asked).toMatchObject([{ name: 'read', args: [file] }, { name: 'barPages' }]);
});
