import { expect, test, vi } from 'vitest';
import { GeneralModule } from '@platform';
import { decodeJWS, formatSecondsAsMinutesAndSeconds, generateVariations } from '.';
import { formatVersionDigits } from './appVersionText';
import { convertABData, type Experiment, type ExperimentsReply } from './convertABData';
import { handleResponse, openFileManager } from './fileManager';

test.each([
  [0, '00:00'],
  [59, '00:59'],
  [61.7, '01:01'],
  [3725, '62:05'],
])('%d seconds are formatted as %s', (seconds, text) => {
  expect(formatSecondsAsMinutesAndSeconds(seconds)).toBe(text);
});

test.each([
  ['1234', '1.2.34'],
  ['12345', '1.23.45'],
  ['120304', '12.3.4'],
  ['1.2.3', '1.2.3'],
  ['123', '123'],
])('the version %s is shown as %s', (version, text) => {
  expect(formatVersionDigits(version)).toBe(text);
});

test('decodeJWS returns the payload of a token, including accented letters', () => {
  const payload = { exp: 1700000000, name: 'Dvořák ~ ÿ?' };
  const token = ['{}', JSON.stringify(payload), 'signature']
    .map((part) => Buffer.from(part).toString('base64url'))
    .join('.');
  expect(decodeJWS(token)).toEqual(payload);
});

test('the file manager opens once for simultaneous calls, and again after it was canceled', async () => {
  const openSpy = vi.spyOn(GeneralModule, 'openFileManager').mockResolvedValue(undefined);
  const results = [openFileManager('/documents'), openFileManager('/documents')];
  expect(openSpy).toHaveBeenCalledTimes(1);
  handleResponse('GET_FILE_PATH_FROM_FILE_MANAGER', { filePath: null });
  expect(await Promise.all(results)).toEqual([null, null]);

  const nextResult = openFileManager('/documents');
  expect(openSpy).toHaveBeenCalledTimes(2);
  handleResponse('GET_FILE_PATH_FROM_FILE_MANAGER', { filePath: '/a.mxl' });
  expect(await nextResult).toBe('/a.mxl');
});

test('generateVariations puts the control variant first', () => {
  const otherVariants = ['b', 'c'];
  expect(generateVariations('a', otherVariants)).toEqual(['a', 'b', 'c']);
  expect(otherVariants).toEqual(['b', 'c']);
});

test.each<[rule: string, reply: Partial<ExperimentsReply>, variation: number]>([
  ['the stored variation of an experiment stays by default', {}, 1],
  ['a file for phones replaces the stored variation', { experiments_files: { 7: { file_phone: 'a.json' } } }, 2],
  ['a file for tablets changes nothing on a phone', { experiments_files: { 7: { file_tablet: 'a.json' } } }, 1],
  ['override_cache replaces the stored variation', { override_cache: true }, 2],
  ['override_bundle replaces the stored variation', { override_bundle: true }, 2],
])('%s', (_, changes, variation) => {
  const storedExperiments: Experiment[] = [7, 9].map((id) => ({
    id,
    name: `${id}`,
    variation: 1,
    variationsCount: 2,
    file: null,
  }));
  const reply: ExperimentsReply = {
    experiments: { 10: 1, 7: 2 },
    experiments_names: { 10: 'Ten' },
    experiments_variations_count: { 7: 2 },
    experiments_files: [],
    closed_experiments: { 3: 2 },
    session: { id: 's', expire_duration: 600 },
    ...changes,
  };
  expect(convertABData(reply, storedExperiments)).toEqual([
    expect.objectContaining({ id: 7, name: '7', variation }),
    { id: 10, name: 'Ten', variation: 1, variationsCount: undefined, file: null },
    { id: 3, name: '3', variation: 2, variationsCount: 2, file: null },
  ]);
});
