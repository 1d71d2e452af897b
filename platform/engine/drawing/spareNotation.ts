import type { CallName } from './notation.worker';
import type { CallNotation } from './notationClient';
import type { SinglePage } from './singlePage';

const PRINT_CALLS = new Set<CallName>(['startPrint', 'printPage', 'printPdf', 'endPrint']);

interface NotationWorker {
  call: CallNotation;
  isLayingOut(): boolean;
}

function trackLayouts(callWorker: CallNotation): NotationWorker {
  let pendingLayoutCount = 0;
  return {
    isLayingOut: () => pendingLayoutCount > 0,
    call(name, ...args) {
      if (name !== 'layout') return callWorker(name, ...args);
      pendingLayoutCount++;
      return callWorker(name, ...args).finally(() => pendingLayoutCount--);
    },
  };
}

/**
 * Creates a function that calls one of two notation workers. The layout of a long score takes seconds and can't be
 * interrupted. Meanwhile, the spare worker draws the page in view, or takes over if another score is opened. So a
 * long layout only starts once the spare worker has finished its own layout, if any, and has read the score.
 */
export function combineNotationWorkers(callMain: CallNotation, callSpare: CallNotation): CallNotation {
  let [activeWorker, spareWorker] = [trackLayouts(callMain), trackLayouts(callSpare)];
  /** Maps each PDF export to its worker, which has to handle all calls of that export. */
  const workerByPrintId = new Map<unknown, NotationWorker>();
  let isSpareReady = false;
  /** The score file, if its layout takes long. */
  let slowFile: Uint8Array | undefined;
  let preparation: { file: Uint8Array; promise: Promise<void> } | undefined;
  /** Counts scores and layouts, so that a layout that has waited can't replace a newer one. */
  let requestCount = 0;

  async function prepareSpareWorker(file: Uint8Array) {
    const { call } = spareWorker;
    await call('read', file)
      .then(() => call('timeline'))
      .then(
        () => (isSpareReady = true),
        () => (isSpareReady = false),
      );
  }

  async function waitForSpareWorker(file: Uint8Array) {
    const initialRequestCount = requestCount;
    if (preparation?.file !== file) preparation = { file, promise: prepareSpareWorker(file) };
    await preparation.promise;
    if (initialRequestCount !== requestCount) throw new Error('another score or layout has come');
  }

  function getPrintWorker(printId: unknown) {
    const printWorker = workerByPrintId.get(printId) ?? activeWorker;
    workerByPrintId.set(printId, printWorker);
    return printWorker;
  }

  return async (name, ...args) => {
    if (name === 'read' || name === 'layout') requestCount++;
    // This starts the spare worker if it isn't running yet. Starting it earlier would delay the first page.
    if (name === 'layout' && slowFile) await waitForSpareWorker(slowFile);
    const shouldUseSpare = isSpareReady && activeWorker.isLayingOut() && !spareWorker.isLayingOut();
    if (name === 'read' && shouldUseSpare) [activeWorker, spareWorker] = [spareWorker, activeWorker];
    const worker = PRINT_CALLS.has(name)
      ? getPrintWorker(args[0])
      : name === 'singlePage' && shouldUseSpare
        ? spareWorker
        : activeWorker;
    const result = await worker.call(name, ...args).catch((error) => {
      if (name !== 'singlePage' || worker === activeWorker) throw error;
      return activeWorker.call(name, ...args);
    });
    if (name === 'endPrint') workerByPrintId.delete(args[0]);
    if (name === 'singlePage')
      slowFile = (result as SinglePage | undefined)?.isSlow ? (args[0] as Uint8Array) : undefined;
    return result as never;
  };
}
