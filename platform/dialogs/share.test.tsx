import { screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { afterEach, beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest';
import { fileSystem } from '../storage/fileSystem';
import { SaveDocumentModule } from '../storage/saveDocuments';
import { Share } from './share';

const user = userEvent.setup();
const pressButton = async (name: string) => user.click(await screen.findByRole('button', { name }));

/** Names of the downloaded files. Each download starts with a click on a link. */
const downloads: string[] = [];
beforeEach(() => {
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
    downloads.push(this.download);
  });
});
afterEach(() => {
  vi.restoreAllMocks();
  downloads.length = 0;
});

describe('Share', () => {
  test('copies the message and the link', async () => {
    const result = Share.open({ title: 'Clair de lune', message: 'Look at this', url: 'https://example.org/12' });
    await pressButton('Copy');
    await expect(result).resolves.toEqual({ success: true });
    expect(await navigator.clipboard.readText()).toBe('Look at this\nhttps://example.org/12');
  });

  test('saves files with their names', async () => {
    await fileSystem.writeFile('/device/caches/Etude.mid', 'notes');
    const result = Share.open({
      urls: ['file:///device/caches/Etude.mid', 'data:text/plain,hello'],
      filename: 'hello.txt',
    });
    await pressButton('Save');
    await result;
    expect(downloads).toEqual(['Etude.mid', 'hello.txt']);
  });

  test('rejects if the user cancels, unless failOnCancel is false', async () => {
    const rejection = expect(Share.open({ message: 'Hello' })).rejects.toThrow(/^User did not share$/);
    await pressButton('Cancel');
    await rejection;
    const result = Share.open({ message: 'Hello', failOnCancel: false });
    await pressButton('Cancel');
    await expect(result).resolves.toEqual({ success: false });
  });
});

describe('SaveDocumentModule', () => {
  test('downloads no files if one of them is missing', async () => {
    await fileSystem.writeFile('/device/caches/Waltz.pdf', 'notes');
    await expect(
      SaveDocumentModule.saveDocuments(['file:///device/caches/Waltz.pdf', 'file:///device/caches/no.pdf']),
    ).rejects.toThrow();
    expect(downloads).toEqual([]);
    await SaveDocumentModule.saveDocuments(['file:///device/caches/Waltz.pdf']);
    expect(downloads).toEqual(['Waltz.pdf']);
  });

  test('saves files in the phone’s share sheet if the app is on an iPhone’s home screen', async () => {
    const share = vi.fn().mockResolvedValue(undefined);
    vi.stubGlobal('navigator', { standalone: true, maxTouchPoints: 5, canShare: () => true, share });
    onTestFinished(() => void vi.unstubAllGlobals());
    await fileSystem.writeFile('/device/caches/Waltz.pdf', 'notes');
    const result = SaveDocumentModule.saveDocuments(['file:///device/caches/Waltz.pdf']);
    await pressButton('Save');
    await result;
    expect(share).toHaveBeenCalledExactlyOnceWith({ files: [expect.objectContaining({ name: 'Waltz.pdf' })] });
    expect(downloads).toEqual([]);
  });
});
