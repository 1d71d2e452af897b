import { beforeEach, expect, test, vi } from 'vitest';
import { clearCalls, fail, getCalls, recordedMethod, recordedInterface } from './deviceHooks';

beforeEach(clearCalls);

test('calls are on record with what came of them, the newest 5000', async () => {
  const share = recordedInterface('Share', {
    open: async (text: string) => {
      if (!text) throw new Error('Nothing to share');
      return text.length;
    },
  });
  await share.open('abc');
  await share.open('').catch(() => {});
  expect(getCalls()).toMatchObject([
    { api: 'Share.open', args: ['abc'], result: 3 },
    { api: 'Share.open', args: [''], error: new Error('Nothing to share') },
  ]);

  const last = getCalls().at(-1)!.n;
  for (let count = 0; count < 5001; count++) void share.open('x');
  expect([getCalls().length, getCalls()[0]?.n]).toEqual([5000, last + 2]);
});

test('a method fails as often as it is told to, in its own way', async () => {
  const onError = vi.fn();
  const read = recordedMethod('Files.read', async (_path: string) => 'text');
  const log = recordedMethod(
    'Metrics.log',
    (_name: string, _onError: (error: Error) => void) => {},
    (error, _name, report) => report(error),
  );

  fail('Files.read', { times: 2, code: 404 });
  fail('Metrics.log', { message: 'No network' });
  await expect(read('a')).rejects.toMatchObject({ message: 'Files.read failed', code: 404 });
  await expect(read('a')).rejects.toThrow();
  await expect(read('a')).resolves.toBe('text');
  log('start', onError);
  log('start', onError);
  expect(onError).toHaveBeenCalledExactlyOnceWith(new Error('No network'));
});
