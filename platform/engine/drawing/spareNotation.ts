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
 * A layout can't be interrupted, and that of a long score takes seconds. So the first long score starts a `spare` worker.
 * While the `main` one is busy it draws the page in view, and it takes over when another score is opened.
 */
export function withSpare(main: CallNotation, spare: CallNotation): CallNotation {
  let [inFront, behind] = [watched(main), watched(spare)];
  let printer = inFront;
  let hasSpare = false;
  /** The score file, when it takes long. */
  let slowFile: Uint8Array | undefined;

  async function prepareSpare(file: Uint8Array) {
    hasSpare = true;
    const { call } = behind;
    await call('read', file)
      .then(() => call('timeline'))
      .catch(() => (hasSpare = false));
  }

  return async (name, ...args) => {
    const isHeldUp = hasSpare && inFront.isLayingOut();
    if (name === 'read' && isHeldUp && !behind.isLayingOut()) [inFront, behind] = [behind, inFront];
    if (name === 'startPrint') printer = inFront;
    // No sooner: its start would take time from the first page.
    if (name === 'layout' && slowFile) void prepareSpare(slowFile);
    const asked = PRINTING.has(name) ? printer : name === 'opening' && isHeldUp ? behind : inFront;
    const result = await asked.call(name, ...args).catch((error) => {
      if (name !== 'opening' || asked === inFront) throw error;
      return inFront.call(name, ...args);
    });
    if (name === 'opening') slowFile = (result as Opening | undefined)?.isSlow ? (args[0] as Uint8Array) : undefined;
    return result as never;
  };
}
