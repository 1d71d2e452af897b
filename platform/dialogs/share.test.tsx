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
  // A regular function, because `this` must be the clicked link. The mock also keeps the real
  // click from starting a download.
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
    downloads.push(this.download);
  });
});
afterEach(() => {
  vi.restoreAllMocks();
  // Emptied in place, because the mock and the tests share this one array.
  downloads.length = 0;
});

/** Simulates a browser that can share files. Returns the mock of its share dialog. */
function stubBrowserShare(otherProps = {}) {
  const share = vi.fn().mockResolvedValue(undefined);
  // Replaces the whole object, so code under test sees only these properties and the ones in
  // `otherProps`.
  vi.stubGlobal('navigator', { canShare: () => true, share, ...otherProps });
  // Later tests need the real `navigator` back, for instance for its clipboard.
  onTestFinished(() => void vi.unstubAllGlobals());
  return share;
}

describe('Share', () => {
  test('copies the message and the link', async () => {
    const result = Share.open({ title: 'Clair de lune', message: 'Look at this', url: 'https://example.org/12' });
    await pressButton('Copy');
    await expect(result).resolves.toEqual({ success: true });
    // The message and the link are put on separate lines, without the title.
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
    // The first name comes from the file's path. A data URL has none, so the second comes from
    // `filename`.
    await vi.waitFor(() => expect(downloads).toEqual(['Etude.mid', 'hello.txt']));
  });

  test('shares a file with its type, without which Chrome rejects it', async () => {
    const browserShare = stubBrowserShare();
    await fileSystem.writeFile('/device/caches/Waltz.pdf', 'notes');
    const result = Share.open({ url: 'file:///device/caches/Waltz.pdf', type: 'application/pdf' });
    await pressButton('More');
    await result;
    const file = expect.objectContaining({ name: 'Waltz.pdf', type: 'application/pdf' });
    expect(browserShare).toHaveBeenCalledExactlyOnceWith({ files: [file] });
  });

  test('rejects if the user cancels, unless failOnCancel is false', async () => {
    // The expectation is attached before Cancel is pressed, so the rejection never goes unhandled.
    // The pattern matches the whole message.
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
    // The first file exists, so a loop that downloaded each file as it was read would already have
    // saved it before failing on the second.
    await fileSystem.writeFile('/device/caches/Waltz.pdf', 'notes');
    await expect(
      SaveDocumentModule.saveDocuments(['file:///device/caches/Waltz.pdf', 'file:///device/caches/no.pdf']),
    ).rejects.toThrow();
    expect(downloads).toEqual([]);
    // Shows that the existing file can be saved on its own, so the empty list above was due to the
    // missing one.
    await SaveDocumentModule.saveDocuments(['file:///device/caches/Waltz.pdf']);
    expect(downloads).toEqual(['Waltz.pdf']);
  });

  test('saves files in the phone’s share sheet if the app is on an iPhone’s home screen', async () => {
    // `standalone` is what Safari on iOS sets for a page opened from the home screen.
    const browserShare = stubBrowserShare({ standalone: true, maxTouchPoints: 5 });
    await fileSystem.writeFile('/device/caches/Waltz.pdf', 'notes');
    const result = SaveDocumentModule.saveDocuments(['file:///device/caches/Waltz.pdf']);
    await pressButton('Save');
    await result;
    expect(browserShare).toHaveBeenCalledExactlyOnceWith({ files: [expect.objectContaining({ name: 'Waltz.pdf' })] });
    // The share sheet takes the place of a download and doesn't come in addition to it.
    expect(downloads).toEqual([]);
  });
});
