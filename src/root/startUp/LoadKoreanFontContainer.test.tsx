/*
 * Plays four starts of the app on the same files and stored values: a failed download, a
 * successful one, one with nothing to do, and one after the files were lost. Each step relies on
 * what the previous one left behind.
 */
import { render } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { asyncStorage, fileSystem } from '@/core';
import { rzn } from '@/modules/score/rzn';
import { LoadKoreanFontContainer } from './LoadKoreanFontContainer';

// Already resolved, so that the download starts right after rendering.
vi.mock('../FirstScreenWatcher', () => ({ firstScreenPromise: Promise.resolve() }));

const fontFolder = `${fileSystem.paths.documentDirectory}/fonts`;
const listPath = `${fontFolder}/fontslist.json`;
const downloadFile = vi.spyOn(fileSystem, 'downloadFile');
const loadAdditionalFonts = vi.spyOn(rzn.sdk, 'tryLoadingAdditionalFonts');
const mockDownload = (statusCode: number) =>
  downloadFile.mockImplementationOnce(async ({ begin, toFile: path }) => {
    // The container takes the font's size for the list from here, hence the 9000 below.
    begin?.({ jobId: 1, statusCode, contentLength: 9000, headers: {} });
    return { jobId: 1, statusCode, bytesWritten: 9000, path };
  });

const renderContainer = () => render(<LoadKoreanFontContainer />);
beforeEach(() => void vi.clearAllMocks());

test('the font for East Asian texts is listed after a successful download, and is only downloaded again if its file is lost', async () => {
  mockDownload(404);
  renderContainer();
  await vi.waitFor(() => expect(downloadFile.mock.results[0]?.type).toBe('return'));
  // Without a list, the next start tries again.
  expect(await fileSystem.exists(listPath)).toBe(false);

  mockDownload(200);
  renderContainer();
  await vi.waitFor(() => expect(loadAdditionalFonts).toHaveBeenCalledTimes(1));
  expect(JSON.parse(await fileSystem.readFile(listPath))).toEqual([
    { file: 'SourceHanSerif-VF.otf.ttc', family: 'Source Han Serif', bold: false, italic: false, size: 9000 },
  ]);

  // Reading the stored mark is the last check before the container gives up, so the test waits for
  // it. The number of downloads then stays at two.
  const getItem = vi.spyOn(asyncStorage, 'getItem');
  renderContainer();
  await vi.waitFor(() => expect(getItem.mock.settledResults[0]?.value).toBe('true'));
  expect(downloadFile).toHaveBeenCalledTimes(2);

  // Removes the files but keeps the stored mark, as a browser does when it needs room.
  await fileSystem.delete(fontFolder);
  mockDownload(200);
  renderContainer();
  await vi.waitFor(() => expect(loadAdditionalFonts).toHaveBeenCalledTimes(2));
});
