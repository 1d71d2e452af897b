import { afterEach, expect, test, vi } from 'vitest';
import { createNotationClient } from './notationClient';

class FakeWorker {
  static instances: FakeWorker[] = [];
  onmessage = (_message: { data: object }) => {};
  onerror = () => {};
  postMessage = vi.fn<(call: { id: number }) => void>();
  terminate = vi.fn();
  constructor() {
    FakeWorker.instances.push(this);
  }
}

afterEach(() => {
  FakeWorker.instances = [];
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test('a call that takes far too long is rejected, and the next one gets a new worker', async () => {
  vi.useFakeTimers();
  vi.stubGlobal('Worker', FakeWorker);
  const callNotation = createNotationClient();
  const rejection = expect(callNotation('timeline')).rejects.toThrow('in time');
  const [firstWorker] = FakeWorker.instances;
  vi.advanceTimersByTime(60_000); // waiting for earlier work doesn't count
  expect(firstWorker!.terminate).not.toHaveBeenCalled();
  firstWorker!.onmessage({ data: { startedScoreSize: 1000 } });
  vi.advanceTimersByTime(30_000); // a valid score can take this long on a busy device
  expect(firstWorker!.terminate).not.toHaveBeenCalled();
  vi.advanceTimersByTime(30_000);
  await rejection;
  expect(firstWorker!.terminate).toHaveBeenCalled();

  const result = callNotation('timeline');
  const secondWorker = FakeWorker.instances[1]!;
  secondWorker.onmessage({ data: { startedScoreSize: 1000 } });
  secondWorker.onmessage({ data: { id: secondWorker.postMessage.mock.calls[0]![0].id, result: [] } });
  vi.advanceTimersByTime(60_000);
  expect(await result).toEqual([]);
  expect(secondWorker.terminate).not.toHaveBeenCalled();
});

test.each<[string, (worker: FakeWorker) => void]>([
  ['its script', (worker) => worker.onerror()],
  [
    'the notation library',
    (worker) => worker.onmessage({ data: { id: 1, error: 'no network', isWorkerBroken: true } }),
  ],
])('a worker that can’t load %s is replaced', async (_, fail) => {
  vi.stubGlobal('Worker', FakeWorker);
  const callNotation = createNotationClient();
  const calls = Promise.allSettled([callNotation('warmUp'), callNotation('timeline')]);
  fail(FakeWorker.instances[0]!);
  expect((await calls).map(({ status }) => status)).toEqual(['rejected', 'rejected']);

  const result = callNotation('timeline');
  FakeWorker.instances[1]!.onmessage({ data: { id: 3, result: [] } });
  expect(await result).toEqual([]);
});

test('a new worker first reads the score that the failed one had read', async () => {
  vi.stubGlobal('Worker', FakeWorker);
  const callNotation = createNotationClient();
  const file = new Uint8Array([1]);
  const readPromise = callNotation('read', file);
  const [firstWorker] = FakeWorker.instances;
  firstWorker!.onmessage({ data: { id: 1, result: {} } });
  await readPromise;
  firstWorker!.onerror();
  void callNotation('timeline');
  const messages = FakeWorker.instances[1]!.postMessage.mock.calls.map(([message]) => message);
  expect(messages).toMatchObject([{ name: 'read', args: [file] }, { name: 'timeline' }]);
});
