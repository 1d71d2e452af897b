import { recordedInterface } from '../deviceHooks';
import { fileSystem } from './fileSystem';

export async function readDocument(url: string) {
  const name = url.split('/').at(-1) ?? url;
  return new File([await fileSystem.open(url)], name);
}

/** Gives a file to the user, where the browser puts downloads. */
export function saveAsDownload(file: File) {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(file);
  link.download = file.name;
  link.click();
  // The browser reads the address when it gets round to it.
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
}

export const SaveDocumentModule = recordedInterface('SaveDocumentModule', {
  /** All or none: a missing file rejects before the first is handed over. */
  async saveDocuments(urls: string[]) {
    const files = await Promise.all(urls.map(readDocument));
    files.forEach(saveAsDownload);
  },
});
