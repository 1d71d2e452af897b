import type { CallNotation } from './notationClient';
import type { Opening } from './opening';

/**
 * A layout can't be interrupted, and that of a long score takes seconds. So the first long score starts a `spare` worker,
 * which draws the page in view while the `main` one is busy.
 */
export function withSpare(main: CallNotation, spare: CallNotation): CallNotation {
  let unanswered = 0;
  let hasSpare = false;
  /** The score file, when it takes long. */
  let slowFile: Uint8Array | undefined;

  async function prepareSpare(file: Uint8Array) {
    hasSpare = true;
    await spare('read', file)
      .then(() => spare('timeline'))
      .catch(() => (hasSpare = false));
  }

  const callMain: CallNotation = async (name, ...args) => {
    // No sooner: its start would take time from the first page.
    if (name === 'layout' && slowFile) void prepareSpare(slowFile);
    unanswered++;
    const result = await main(name, ...args).finally(() => unanswered--);
    if (name === 'opening') slowFile = (result as Opening | undefined)?.isSlow ? (args[0] as Uint8Array) : undefined;
    return result as never;
  };

  return (name, ...args) =>
    name === 'opening' && hasSpare && unanswered
      ? spare(name, ...args).catch(() => callMain(name, ...args))
      : callMain(name, ...args);
}
