import { fileSystem } from '../../storage/fileSystem';
import { type Layout, PRINT } from '../drawing/layout';
import type { CallNotation } from '../drawing/notationClient';

/** Key and parts as on the screen. Page by page, so that the one on the screen can be turned meanwhile. */
export async function writeScorePdf(
  notation: CallNotation,
  { transpose, visibleParts }: Layout,
  path: string,
): Promise<void> {
  const pages = await notation('startPrint', { ...PRINT, transpose, visibleParts });
  try {
    for (let page = 1; page <= pages; page++) await notation('printPage', page);
    await fileSystem.writeFile(path, await notation('printPdf'));
  } finally {
    await notation('endPrint');
  }
}
