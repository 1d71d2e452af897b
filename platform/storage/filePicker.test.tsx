/*
 * Checks which path the app gets for a chosen file, and that it gets null if there is none. A
 * helper replaces the click on the hidden file input, so that it reports a file or a cancel at
 * once, and then reads the path from the reply to the registered handler.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { GeneralModule } from '../device/generalModule';
import { failNextDeviceCalls } from '../deviceHooks';
import { setFileChosenHandler } from './filePicker';
import { fileSystem } from './fileSystem';

afterEach(() => vi.restoreAllMocks());

/** Opens the file manager and chooses this file, or cancels if there's none. Returns the path that the app gets. */
async function pickFile(file?: File): Promise<string | null> {
  vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (this: HTMLInputElement) {
    // An own property hides the `files` accessor of the prototype, which wouldn't accept a plain
    // array.
    if (file) Object.defineProperty(this, 'files', { value: [file] });
    this.dispatchEvent(new Event(file ? 'change' : 'cancel'));
  });
  const onFileChosen = vi.fn();
  setFileChosenHandler(onFileChosen);
  await GeneralModule.openFileManager();
  expect(onFileChosen).toHaveBeenCalledTimes(1);
  return onFileChosen.mock.calls[0]![1].filePath;
}

test('a chosen file is stored at a path that depends on its content', async () => {
  const path = await pickFile(new File(['first'], 'My score.mxl'));
  // A SHA-1 hash has 160 bits, which makes 40 hexadecimal digits. The file's name, with its space,
  // stays unchanged behind it.
  expect(path).toMatch(/^\/device\/caches\/picked\/[0-9a-f]{40}\/My score\.mxl$/);
  expect(await fileSystem.readFile(path!, 'utf8')).toBe('first');
  expect(await pickFile(new File(['first'], 'My score.mxl'))).toBe(path);
  expect(await pickFile(new File(['second'], 'My score.mxl'))).not.toBe(path);
});

test('the file manager returns null if the user cancels or an error occurs', async () => {
  expect(await pickFile()).toBeNull();
  failNextDeviceCalls('GeneralModule.openFileManager');
  // A file is available here, so the null can only come from the injected failure.
  expect(await pickFile(new File(['first'], 'score.mid'))).toBeNull();
});
