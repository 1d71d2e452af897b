import { createRecordedInterface } from '../deviceHooks';
import { fileSystem } from './fileSystem';

export async function readStoredFile(url: string) {
  const name = url.split('/').at(-1) ?? url;
  return new File([await fileSystem.open(url)], name);
}

export function saveAsDownload(file: File) {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(file);
  link.download = file.name;
  link.click();
  // Wait before revoking the URL, because the browser may read it some time after the click.
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
}

export const SaveDocumentModule = createRecordedInterface('SaveDocumentModule', {
  /** Saves all files as downloads. If one is missing, rejects without saving any. */
  async saveDocuments(urls: string[]) {
    const files = await Promise.all(urls.map(readStoredFile));
    files.forEach(saveAsDownload);
  },
});
