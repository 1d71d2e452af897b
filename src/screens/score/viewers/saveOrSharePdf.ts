import { SaveDocumentModule } from '@platform';
import { fileSystem, platform, Share } from '@/core';
import { sendMessage } from '@/reporting';

/** Delay in ms before sharing, so that the download sheet can close first. */
const shareDelay = 500;

/** Lets the user save (on Android) or share a PDF that the engine has exported. */
export async function saveOrSharePdf(path: string, title = '') {
  try {
    if (platform.isAndroid) return await SaveDocumentModule.saveDocuments([`file://${path}`]);
    const content = await fileSystem.readFile(path, 'base64');
    if (!content) return;
    const file = {
      url: `data:application/pdf;base64,${content}`,
      type: 'application/pdf',
      title,
      filename: `${title}.pdf`,
    };
    // Don't wait for the user, and ignore it if they cancel.
    setTimeout(
      () => void Share.open({ ...file, failOnCancel: true, showAppsToView: true }).catch(() => {}),
      shareDelay,
    );
  } catch (error) {
    sendMessage('rzn', new Error('[rzn] error print', { cause: (error as Partial<Error>).message ?? '' }));
  }
}
