import { fileSystem } from '../../storage/fileSystem';
import { type Layout, PRINT_LAYOUT } from '../drawing/layout';
import type { CallNotation } from '../drawing/notationClient';

let printCount = 0;

/** Uses the key and parts of the view. Draws one page at a time, so that the user can still turn pages meanwhile. */
export async function writeScorePdf(
  callNotation: CallNotation,
  { transpose, visibleParts }: Layout,
  path: string,
): Promise<void> {
  const printId = ++printCount;
  try {
    const pageCount = await callNotation('startPrint', printId, { ...PRINT_LAYOUT, transpose, visibleParts });
    for (let page = 1; page <= pageCount; page++) await callNotation('printPage', printId, page);
    await fileSystem.writeFile(path, await callNotation('printPdf', printId));
  } finally {
    await callNotation('endPrint', printId);
  }
}
