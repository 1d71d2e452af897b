import type { CallName } from './notation.worker';
import type { CallNotation } from './notationClient';
import type { Opening } from './opening';

const PRINTING = new Set<CallName>(['startPrint', 'printPage', 'printPdf', 'endPrint']);

interface Worker {
  call: CallNotation;
  isLayingOut(): boolean;
}

function watched(worker: CallNotation): Worker {
  let layouts = 0;
  return {
    isLayingOut: () => layouts > 0,
    call(name, ...args) {
      if (name !== 'layout') return worker(name, ...args);
      layouts++;
      return worker(name, ...args).finally(() => layouts--);
    },
  };
}

/**
 * Creates a function that calls one of two notation workers. The layout of a long score takes seconds and can't be
 * interrupted. Meanwhile, the `spare` worker draws the page in view, or takes over if another score is opened. So a
 * long layout only starts once the spare worker has read the score, unless that worker is busy with another layout.
 */
export function combineNotationWorkers(main: CallNotation, spare: CallNotation): CallNotation {
  let [inFront, behind] = [watched(main), watched(spare)];
  /** Maps each PDF export to its worker, which has to handle all calls of that export. */
  const printers = new Map<unknown, Worker>();
  let hasSpare = false;
  /** The score file, if its layout takes long. */
  let slowFile: Uint8Array | undefined;
  let prepared: { file: Uint8Array; done: Promise<void> } | undefined;
  let reads = 0;

  async function prepareSpare(file: Uint8Array) {
    const { call } = behind;
    await call('read', file)
      .then(() => call('timeline'))
      .then(
        () => (hasSpare = true),
        () => (hasSpare = false),
      );
  }

  async function waitForSpare(file: Uint8Array) {
    const read = reads;
    if (prepared?.file !== file) prepared = { file, done: prepareSpare(file) };
    if (!behind.isLayingOut()) await prepared.done;
    if (read !== reads) throw new Error('another score has come');
  }

  function printerOf(print: unknown) {
    const printer = printers.get(print) ?? inFront;
    printers.set(print, printer);
    return printer;
  }

  return async (name, ...args) => {
    // This starts the spare worker if it isn't running yet. Starting it earlier would delay the first page.
    if (name === 'layout' && slowFile) await waitForSpare(slowFile);
    const isHeldUp = hasSpare && inFront.isLayingOut();
    if (name === 'read') reads++;
    if (name === 'read' && isHeldUp && !behind.isLayingOut()) [inFront, behind] = [behind, inFront];
    const asked = PRINTING.has(name) ? printerOf(args[0]) : name === 'opening' && isHeldUp ? behind : inFront;
    const result = await asked.call(name, ...args).catch((error) => {
      if (name !== 'opening' || asked === inFront) throw error;
      return inFront.call(name, ...args);
    });
    if (name === 'endPrint') printers.delete(args[0]);
    if (name === 'opening') slowFile = (result as Opening | undefined)?.isSlow ? (args[0] as Uint8Array) : undefined;
    return result as never;
  };
}
