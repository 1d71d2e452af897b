import { afterEach, expect, test, vi } from 'vitest';
import { GeneralModule } from '../device/generalModule';
import { fail } from '../deviceHooks';
import { setFileManagerResponseHandler } from './filePicker';
import { fileSystem } from './fileSystem';

afterEach(() => vi.restoreAllMocks());

/** Opens the file manager with a user who picks that file, or none. */
async function pick(file?: File): Promise<string | null> {
  vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (this: HTMLInputElement) {
    if (file) Object.defineProperty(this, 'files', { value: [file] });
    this.dispatchEvent(new Event(file ? 'change' : 'cancel'));
  });
  const answer = vi.fn();
  setFileManagerResponseHandler(answer);
  await GeneralModule.openFileManager();
  expect(answer).toHaveBeenCalledTimes(1);
  return answer.mock.calls[0]![1].filePath;
}

test('keeps a picked file under a path that follows its content', async () => {
  const path = await pick(new File(['first'], 'My score.mxl'));
  expect(path).toMatch(/^\/device\/caches\/picked\/[0-9a-f]{40}\/My score\.mxl$/);
  expect(await fileSystem.readFile(path!, 'utf8')).toBe('first');
  expect(await pick(new File(['first'], 'My score.mxl'))).toBe(path);
  expect(await pick(new File(['second'], 'My score.mxl'))).not.toBe(path);
});

test('answers null when nothing is chosen and when it fails', async () => {
  expect(await pick()).toBeNull();
  fail('GeneralModule.openFileManager');
  expect(await pick(new File(['first'], 'score.mid'))).toBeNull();
});
