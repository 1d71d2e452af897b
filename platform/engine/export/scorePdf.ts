import { fileSystem } from '../../storage/fileSystem';
import { type Layout, PRINT_LAYOUT } from '../drawing/layout';
import type { CallNotation } from '../drawing/notationClient';

let printCount = 0;

/** Uses the key and parts of the view. Draws one page at a time, so that the user can still turn pages meanwhile. */
export async function writeScorePdf(
  notation: CallNotation,
  { transpose, visibleParts }: Layout,
  path: string,
): Promise<void> {
  const printId = ++printCount;
  try {
    const pages = await notation('startPrint', printId, { ...PRINT_LAYOUT, transpose, visibleParts });
    for (let page = 1; page <= pages; page++) await notation('printPage', printId, page);
    await fileSystem.writeFile(path, await notation('printPdf', printId));
  } finally {
    await notation('endPrint', printId);
  }
}
