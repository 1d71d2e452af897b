import { createRecordedInterface } from '../deviceHooks';
import { Share } from '../dialogs/share';
import { fileSystem } from './fileSystem';
import { canDownload, saveAsDownloads } from './saveAsDownloads';

export const SaveDocumentModule = createRecordedInterface('SaveDocumentModule', {
  /** Saves all files as downloads, or in the share dialog. If one is missing, rejects without saving any. */
  async saveDocuments(urls: string[]) {
    if (canDownload()) await saveAsDownloads(await Promise.all(urls.map(fileSystem.open)));
    else await Share.open({ urls, failOnCancel: false });
  },
});
