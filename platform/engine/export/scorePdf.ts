import { fileSystem } from '../../storage/fileSystem';
import { type Layout, PRINT_LAYOUT } from '../drawing/layout';
import type { CallNotation } from '../drawing/notationClient';

let prints = 0;

/** Uses the key and parts of the view. Draws one page at a time, so that the user can still turn pages meanwhile. */
export async function writeScorePdf(
  notation: CallNotation,
  { transpose, visibleParts }: Layout,
  path: string,
): Promise<void> {
  const print = ++prints;
  try {
    const pages = await notation('startPrint', print, { ...PRINT_LAYOUT, transpose, visibleParts });
    for (let page = 1; page <= pages; page++) await notation('printPage', print, page);
    await fileSystem.writeFile(path, await notation('printPdf', print));
  } finally {
    await notation('endPrint', print);
  }
}
