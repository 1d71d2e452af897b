import { beforeEach, expect, test, vi } from 'vitest';
import {
  clearDeviceCalls,
  failNextDeviceCalls,
  getDeviceCalls,
  createRecordedMethod,
  createRecordedInterface,
} from './deviceHooks';

beforeEach(clearDeviceCalls);

test('the latest 5000 calls are recorded with their results or errors', async () => {
  const share = createRecordedInterface('Share', {
    open: async (text: string) => {
      if (!text) throw new Error('Nothing to share');
      return text.length;
    },
  });
  await share.open('abc');
  await share.open('').catch(() => {});
  expect(getDeviceCalls()).toMatchObject([
    { api: 'Share.open', args: ['abc'], result: 3 },
    { api: 'Share.open', args: [''], error: new Error('Nothing to share') },
  ]);

  const lastNumber = getDeviceCalls().at(-1)!.n;
  for (let count = 0; count < 5001; count++) void share.open('x');
  expect([getDeviceCalls().length, getDeviceCalls()[0]?.n]).toEqual([5000, lastNumber + 2]);
});

test('failNextDeviceCalls() makes only the requested number of calls fail', async () => {
  const onError = vi.fn();
  const read = createRecordedMethod('Files.read', async (_path: string) => 'text');
  const log = createRecordedMethod(
    'Metrics.log',
    (_name: string, _onError: (error: Error) => void) => {},
    (error, _name, report) => report(error),
  );

  failNextDeviceCalls('Files.read', { times: 2, code: 404 });
  failNextDeviceCalls('Metrics.log', { message: 'No network' });
  await expect(read('a')).rejects.toMatchObject({ message: 'Files.read failed', code: 404 });
  await expect(read('a')).rejects.toThrow();
  await expect(read('a')).resolves.toBe('text');
  log('start', onError);
  log('start', onError);
  expect(onError).toHaveBeenCalledExactlyOnceWith(new Error('No network'));
});
