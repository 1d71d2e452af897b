import { SaveDocumentModule } from '@platform';
import { fileSystem, platform, Share } from '@/core';
import { sendMessage } from '@/reporting';

/** The sheet that asked for the file needs this long to leave, in ms. */
const shareDelay = 500;

/** Gives the user a score that the engine has printed. */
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
    // The user may change their mind: nobody waits for the end.
    setTimeout(
      () => void Share.open({ ...file, failOnCancel: true, showAppsToView: true }).catch(() => {}),
      shareDelay,
    );
  } catch (error) {
    sendMessage('rzn', new Error('[rzn] error print', { cause: (error as Partial<Error>).message ?? '' }));
  }
}
